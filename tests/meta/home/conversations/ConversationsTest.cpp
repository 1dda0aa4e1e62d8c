/*
 * Plays a short conversation in speech bubbles over the running game and checks which lines
 * appear, where the bubble sits and how it ends. The fixture builds a camera, a speaker and a
 * canvas with the controller, and binds only the player to a place in the scene. The tests start
 * the controller's routine on the root object, let time pass or use simulated fingers, and read
 * the shown line by its text key.
 */
#include "game/core/data/GameSettings.h"
#include "meta/home/conversations/ConversationMessageView.h"
#include "meta/home/conversations/ConversationsController.h"
#include "play/PlayTest.h"
#include "support/Described.h"
#include "ui/localization/LocalizedTextModule.h"

namespace home {
namespace {

using engine::Fingers;
using testing::ElementsAre;

/// A speaker at the left edge of the screen, above the running game.
class ConversationsTest : public game::PlayTest {
protected:
    ConversationsTest() {
        // The game comes first, as the scene built below is laid over it.
        StartGame();
        const engine::SceneObject& root = engine::MakeDescribed(R"({"children": [
            {"name": "Eye", "at": [500, 0, -10], "Camera": {"IsOrthographic": true, "OrthographicSize": 16, "CullingMask": 0, "enabled": false}},
            {"name": "Speaker", "at": [492.5, 0, 0]},
            {"name": "Talk", "layer": "UI", "rect": {}, "Canvas": {"SortingOrder": 900}, "CanvasScaler": {}, "CanvasRaycaster": {},
             "children": [{"use": "home/ui/Conversations"}]}]})");
        // Any component of the root can host the routines; its transform also leads to the
        // speaker.
        host = &root.GetTransform();
        controller = root.Below<ConversationsController>(true);
        controller->Initialize(*root.Below<engine::Canvas>(), root.Below<engine::Camera>());
        // The Partner is left unbound on purpose, so the second line of the talk has nobody to
        // speak it.
        bindings->BindMessageSource(MessageSource::Player, *root.GetTransform().FindChild("Speaker"));
    }
    // Returns the key and not the translated text, so the tests don't depend on a language. It is
    // empty when no bubble is shown.
    std::string ShownLine() const {
        for (const auto* text : controller->Owner().AllBelow<ui::LocalizedTextModule>())
            if (text->Owner().Path().ends_with("Box/Words")) return text->Key();
        return "";
    }

    engine::Component* host;
    ConversationsController* controller;
    std::shared_ptr<ConversationBindings> bindings = std::make_shared<ConversationBindings>();
    const Conversation talk{"talk",
                            {{MessageSource::Player, "location_failed_msg"},
                             {MessageSource::Partner, "done_key"},
                             {MessageSource::None, "play_key"}}};
};

TEST_F(ConversationsTest, TapsAndTheBackButtonGoOnAndUnboundSpeakersAreLeftOut) {
    StartRoutine(host, controller->ShowConversation(talk, bindings));
    // Lets the bubble finish appearing, as a tap or the back button before that would only
    // complete the appearance.
    Fingers::Wait(1);
    Fingers::Picture("home/bubble at the edge");
    EXPECT_EQ(ShownLine(), "location_failed_msg");
    const auto& box = engine::RectOf(Fingers::Find("Fitter/Box")->GetTransform());
    // The speaker stands 7.5 units left of the middle of the view, so a box centred on it would
    // stick out. The box moves inwards while its tail keeps pointing at the speaker.
    EXPECT_GE(box.PointToWorld({box.Rect().Min().x, 0, 0}).x, 0) << "the box stays on the screen";
    EXPECT_NEAR(Fingers::PlaceOf(*Fingers::Find("Fitter/Tail")).x, 90, 2) << "the tail stays at the speaker";
    Fingers::Tap({900, 300});
    // The line of the unbound Partner is passed over. The last one has no source at all and is
    // shown all the same.
    EXPECT_EQ(ShownLine(), "play_key");
    // No time has passed since the tap, so this press only brings the bubble to its full size at
    // once. The next one ends the talk.
    Fingers::Back();
    EXPECT_EQ(ShownLine(), "play_key") << "it was still appearing";
    EXPECT_EQ(Fingers::Find("Conversations/Bubble")->GetTransform().LocalScale(), engine::Vector3::One);
    Fingers::Back();
    Fingers::Wait(0.2f);
    // The end has to undo everything: the playing, the bindings to the speakers and the active
    // object.
    EXPECT_FALSE(controller->IsPlaying() || bindings->IsAttached() || controller->Owner().IsActive());
}

TEST_F(ConversationsTest, TheLineOfASpeakerOutOfViewStaysOnTheScreen) {
    StartRoutine(host, controller->ShowConversation(talk, bindings));
    // Both heights lie well outside the camera's OrthographicSize of 16, once above and once below
    // the view.
    for (const float height : {30.0f, -30.0f}) {
        host->GetTransform().FindChild("Speaker")->SetLocalPosition({495, height, 0});
        Fingers::Wait(1);
        const auto& box = engine::RectOf(Fingers::Find("Fitter/Box")->GetTransform());
        const engine::Vector3 middle = Fingers::Find("Conversations")->GetTransform().PointToLocal(box.Position());
        // Distance of the box from the middle plus half its height must fit into half the height
        // of the surface.
        EXPECT_LE(std::abs(middle.y) + box.Rect().height / 2, controller->Surface().Rect().height / 2) << height;
        EXPECT_FALSE(Fingers::Find("Fitter/Tail")) << "there is nobody to point at";
    }
}

// Unlike ShowConversation, the timed kind shows the line of the unbound Partner as well.
TEST_F(ConversationsTest, TimedLinesAllShowAndCantBeSkipped) {
    StartRoutine(host, controller->ShowAutoConversation(talk, bindings, 1, 1));
    std::vector<std::string> lines;
    // The wait belongs to the loop's last expression, so a round taps, reads the line and only
    // then lets time pass. A tap that counted would push a line out of the list.
    for (int line = 0; line < 3; ++line, Fingers::Wait(0.9f)) {
        Fingers::Tap({900, 300});
        lines.push_back(ShownLine());
    }
    EXPECT_THAT(lines, ElementsAre("location_failed_msg", "done_key", "play_key"));
}

TEST_F(ConversationsTest, AnUnansweredLineHidesByItselfIfTheSettingsSaySo) {
    // The setting is read from the global settings, so it is changed before the conversation
    // starts.
    game::GameSettings::Instance().HomeGeneralSettings.MessageAutoHide = true;
    // Without bindings no speaker counts as left out, so the Partner's line follows here.
    StartRoutine(host, controller->ShowConversation(talk, nullptr));
    Fingers::Wait(5.1f);
    EXPECT_EQ(ShownLine(), "location_failed_msg");
    Fingers::Wait(0.4f);
    EXPECT_EQ(ShownLine(), "done_key");
}

TEST_F(ConversationsTest, AStoppedConversationGivesTheScreenBack) {
    // The routine never reaches its own end here, so the cleaning up can't depend on that.
    StopRoutine(StartRoutine(host, controller->ShowConversation(talk, bindings)));
    Fingers::Wait(0.1f);
    EXPECT_FALSE(controller->IsPlaying() || controller->Owner().IsActive());
}

}  // namespace
}  // namespace home
