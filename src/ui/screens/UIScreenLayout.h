#pragma once

#include "engine/core/TypeNames.h"

#include <string>
#include <vector>

namespace ui {

class BaseUIScreen;

struct UIScreenConfig {
    int Order = 0;                  ///< sorting order below the lowest screen
    float PlaneDistance = 900;      ///< from the camera to the lowest screen
    float PlaneDistanceStep = -10;  ///< from one screen to the next
    bool UnloadUnusedAssetsAfterClose = true;
};

/// The stack of open screens. Each new one is drawn above the others, a step nearer to the camera, and gets the back
/// button first. Maps and levels take no touches while any screen is open.
namespace UIScreenLayout {

/// To be set before the first screen opens.
UIScreenConfig& Config();

/// From the lowest to the topmost.
std::vector<BaseUIScreen*> Screens();
int Count();
int GetMaxOrder();

// Called by the screens themselves. Removing a screen twice is harmless.
void AddScreen(BaseUIScreen& screen);
void RemoveScreen(BaseUIScreen& screen);
/// For a screen that is a backdrop to others: those that opened while it was loading come to lie above it.
void SendToBack(BaseUIScreen& screen);

/// The first open screen of that type, or none.
template <class T>
T* FindScreen() {
    for (BaseUIScreen* screen : Screens())
        if (T* found = dynamic_cast<T*>(screen)) return found;
    return nullptr;
}
/// A screen's scene is named like its class.
template <class T>
std::string GetSceneName() {
    return engine::SimpleTypeName(typeid(T));
}

}  // namespace UIScreenLayout
}  // namespace ui
