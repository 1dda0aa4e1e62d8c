/*
 * Holds the console's canvas, overlay and dashboard together, and takes the requests to open and
 * close from DevConsole as well as from the dashboard. Create comes first, then Init, and
 * BroadcastInitialize once the pages are added, since it reaches only the pages that exist at that
 * moment.
 */
#pragma once

#include "devconsole/core/DevConsoleConfig.h"
#include "devconsole/core/IDevConsole.h"
#include "devconsole/core/dashboard/ConsoleDashboard.h"
#include "devconsole/core/dashboard/ConsoleOverlay.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace devconsole {

/// The root of the console's template. Opens and closes the dashboard, and tells the widgets on its pages.
class ConsoleView final : public engine::Component {
public:
    // Raised before the widgets are told and before the dashboard opens.
    engine::Event<> ConsoleOpening;
    // Raised last, after the widgets were told.
    engine::Event<> ConsoleClosed;

    static ConsoleView& Create();
    void Init(const DevConsoleConfig& config);
    void BroadcastInitialize(IDevConsoleDesigner& designer);

    // Asks the dashboard instead of keeping a second flag here, so the two cannot disagree.
    bool IsDashboardOpen() const { return _dashboard->IsOpen(); }
    void Open();
    void Close();

    bool IsOverlayVisible() const { return _overlay->Owner().IsActive(); }  ///< unused
    void SetOverlayVisible(bool visible) { _overlay->Owner().SetActive(visible); }

    engine::Canvas& Canvas() const { return *_canvas; }  ///< unused
    ConsoleDashboard& Dashboard() const { return *_dashboard; }
    ConsoleOverlay& Overlay() const { return *_overlay; }

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Ref<engine::SceneObject> _eventSystem;  ///< used only where the game has none
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<ConsoleOverlay> _overlay;
    engine::Ref<ConsoleDashboard> _dashboard;

    FIELDS(ConsoleView, _eventSystem, _canvas, _overlay, _dashboard)
};

}  // namespace devconsole
