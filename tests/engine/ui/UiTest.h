#pragma once

#include "engine/Engine.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"

#include <gtest/gtest.h>

namespace engine {

/// An overlay of 1000 x 1000 pixels that can be touched.
class UiTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({.Width = 1000, .Height = 1000});
        SceneObject& object = SceneObject::New("Canvas");
        object.Add<RectTransform>();
        canvas = &object.Add<Canvas>();
        canvas->SetMode(CanvasMode::Overlay);
        object.Add<CanvasRaycaster>();
        SceneObject::New("Events").Add<EventSystem>();
    }
    void TearDown() override { Engine::Stop(); }

    /// An area whose lower left corner lies at (x, y) of its parent's.
    RectTransform& Box(std::string name, float x, float y, float width, float height, RectTransform* parent = nullptr) {
        RectTransform& rect = RectTransform::New(std::move(name), parent ? parent->Owner() : canvas->Owner());
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetOffsets({x, y}, {x + width, y + height});
        return rect;
    }

    Canvas* canvas = nullptr;
};

}  // namespace engine
