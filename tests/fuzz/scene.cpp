#include "engine/Engine.h"
#include "engine/assets/SceneFile.h"
#include "engine/core/Errors.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "fuzz/Edited.h"

struct Lamp : engine::Component {
    float Brightness = 1;
    engine::Vector3 Aim;
    std::vector<engine::Ref<engine::SceneObject>> Lit;
    engine::Asset<engine::SceneObject> Spare;
    FIELDS(Lamp, Brightness, Aim, Lit, Spare)
};
REGISTER_TYPE(Lamp)

constexpr std::string_view GoodScene = R"([{"name":"A","at":[1,2,3],"turn":[0,90,0],"layer":"UI","tag":"t",
"Lamp":[{"Brightness":2,"Aim":{"x":1},"Lit":["B","A/B",".","/"],"Spare":"No"},{"enabled":false}],
"children":[{"name":"B","active":false,"rect":{},"Lamp":{}},{"name":"B","use":"No","scale":2,"Lamp":null}]},{"Image":{},"rect":{}}])";

/// Whatever stands in a scene file, something comes of it that can live and end.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    engine::Engine::Start({});
    try {
        engine::DataValue file = engine::ReadJson(Edited(std::string(GoodScene), data, size));
        for (engine::SceneObject* object : engine::MakeObjects(file, "fuzz")) {
            DestroyNow(&Clone(*object));
            DestroyNow(object);
        }
    } catch (const engine::FormatError&) {
    }
    engine::Engine::Step(0);
    engine::Engine::Stop();
    return 0;
}
