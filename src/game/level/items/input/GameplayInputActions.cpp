/*
 * Describes the input actions as JSON text and gives the rest of the game typed access to them.
 * Each constructor builds its set from the text, then looks up the map and, for the gameplay set,
 * each action by name, and keeps the results as references. Later reads therefore need no search
 * by name. The names in the text and those in the constructors have to stay equal.
 */
#include "game/level/items/input/GameplayInputActions.h"

namespace game {

// An action with several bindings can be driven by any of them, which is how the mouse stands in
// for fingers: its position feeds both fingers, the left button is the first contact and the Z key
// the second. Two fingers emulated in this way are at the same point, so their distance is 0, a
// case that RoomCamera::ZoomCameraUpdate handles apart. The bindings refer to their action by its
// name, so renaming one means changing both lists and the constructor.
static constexpr const char* gameplayActions = R"({
    "name": "GameplayInputActions",
    "maps": [{
        "name": "Touch",
        "id": "b4063cb9-a3e8-4cc2-a35f-6b82d5abfa02",
        "actions": [
            {"name": "FirstFingerPos", "type": "Value", "id": "3313513a-ab2e-43ae-91e9-0c802a799f8b"},
            {"name": "SecondFingerPos", "type": "Value", "id": "34f941c4-2def-41d0-8ce1-25e5bde3cbc8"},
            {"name": "FirstFingerContact", "type": "Button", "id": "9af6d516-afd0-4359-b602-89b240bba448"},
            {"name": "SecondFingerContact", "type": "Button", "id": "f695c450-4310-48aa-bfa9-2bd173be444e"},
            {"name": "SpacePressed", "type": "Button", "id": "d85f8395-6b5a-441d-9276-987563c34acc"},
            {"name": "Pressed1", "type": "Button", "id": "0ac3ca81-3c35-4bcd-a937-53b4303eccc1"},
            {"name": "Pressed2", "type": "Button", "id": "038a4dae-628f-4e0e-af64-624f12f93864"},
            {"name": "Pressed3", "type": "Button", "id": "66c28124-c71c-4945-a425-63e7e8c98133"}
        ],
        "bindings": [
            {"action": "FirstFingerPos", "path": "<Touchscreen>/touch0/position",
             "id": "71cc7d99-139e-410f-9ffa-ee68554f061c"},
            {"action": "FirstFingerPos", "path": "<Mouse>/position",
             "id": "9c02fbcf-080b-4cfa-a5a8-5672332e03fd"},
            {"action": "SecondFingerPos", "path": "<Touchscreen>/touch1/position",
             "id": "a4620739-f162-4717-81b5-4003a15695fd"},
            {"action": "SecondFingerPos", "path": "<Mouse>/position",
             "id": "fec6281b-04c5-40f7-9f3c-a3f71d49f3ed"},
            {"action": "SecondFingerContact", "path": "<Touchscreen>/touch1/press",
             "id": "bd75d97b-f363-436e-89fc-e100e839a5c7"},
            {"action": "SecondFingerContact", "path": "<Keyboard>/z",
             "id": "fecb6932-c6ec-4988-a511-d2732e2aab0f"},
            {"action": "FirstFingerContact", "path": "<Touchscreen>/touch0/press",
             "id": "86100288-c10a-4261-a87e-e0596d236f70"},
            {"action": "FirstFingerContact", "path": "<Mouse>/leftButton",
             "id": "73b69b68-f8b5-4472-b73f-5c58a5346161"},
            {"action": "SpacePressed", "path": "<Keyboard>/space",
             "id": "ddf09190-3935-4007-a784-ee98df5c4c34"},
            {"action": "Pressed1", "path": "<Keyboard>/1",
             "id": "55aa0696-7741-4022-a149-76d7d2ac0131"},
            {"action": "Pressed2", "path": "<Keyboard>/2",
             "id": "2b0f53b8-6809-45d9-a24b-cc425536832f"},
            {"action": "Pressed3", "path": "<Keyboard>/3",
             "id": "e3d37551-6879-4ed7-9701-2b31b1fa0211"}
        ]
    }]
})";

// The map is empty but has to exist, because the constructor looks it up by name.
static constexpr const char* gameActions = R"({
    "name": "GameInputActions",
    "maps": [{"name": "Player", "id": "b4c5a77e-d321-4b52-a432-ac5245e3ffa5", "actions": [], "bindings": []}]
})";

// Members are initialised in the order of their declaration in the class, not of this list. Set
// has to be declared first and Touch second, since Touch is found in Set and the actions are found
// in Touch.
GameplayInputActions::GameplayInputActions()
    : Set(gameplayActions),
      Touch(Set.FindMap("Touch")),
      FirstFingerPos(Touch.Find("FirstFingerPos")),
      SecondFingerPos(Touch.Find("SecondFingerPos")),
      FirstFingerContact(Touch.Find("FirstFingerContact")),
      SecondFingerContact(Touch.Find("SecondFingerContact")),
      SpacePressed(Touch.Find("SpacePressed")),
      Pressed1(Touch.Find("Pressed1")),
      Pressed2(Touch.Find("Pressed2")),
      Pressed3(Touch.Find("Pressed3")) {}

GameInputActions::GameInputActions() : Set(gameActions), Player(Set.FindMap("Player")) {}

}  // namespace game
