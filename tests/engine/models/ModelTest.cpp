/*
 * Builds models from short JSON texts and checks the resulting meshes: where parts stand, what
 * happens to faulty ones, how baked light darkens narrow gaps, and how bones carry the parts bound
 * to them. Faults are not thrown but logged, so the tests read the log beside the mesh.
 */
#include "engine/models/Model.h"

#include "engine/data/Json.h"
#include "engine/models/BakedOcclusion.h"
#include "engine/models/Shapes.h"
#include "engine/render/DrawList.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "support/ProgramTest.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ModelTest : public ProgramTest {
protected:
    static Mesh& Build(const std::string& text) { return BuildModel(ReadJson(text), "Test.json"); }
};

void ExpectBox(const Bounds& found, const Vector3& min, const Vector3& max) {
    EXPECT_LT(Distance(found.Min(), min), 0.01f) << found.Min().ToString();
    EXPECT_LT(Distance(found.Max(), max), 0.01f) << found.Max().ToString();
}

TEST_F(ModelTest, PartsStandWhereTheFileSays) {
    // Boxes and balls stand on the origin rather than around it, so their y starts at 0. Turning
    // the 2 by 6 base by 90 degrees swaps its sides, and moving it by 1 gives x from -2 to 4.
    // Mirroring over x and z makes four copies, and three steps of 2 put the top at 4 + 1 = 5. The
    // tube's ends stick out by its radius.
    struct {
        const char* part;
        Vector3 min, max;
    } cases[] = {
        {R"("box": [2, 4, 6])", {-1, 0, -3}, {1, 4, 3}},
        {R"("box": [2, 4, 6], "at": [1, 1, 1], "turn": [0, 90, 0])", {-2, 1, 0}, {4, 5, 2}},
        {R"("ball": [2, 4, 6])", {-1, 0, -3}, {1, 4, 3}},
        {R"("box": [1, 1, 1], "at": [2, 0, 3], "mirror": "xz")", {-2.5f, 0, -3.5f}, {2.5f, 1, 3.5f}},
        {R"("box": [1, 1, 1], "count": 3, "step": [0, 2, 0])", {-0.5f, 0, -0.5f}, {0.5f, 5, 0.5f}},
        {R"("board": [[0, 0], [2, 0], [0, 2]], "depth": 1, "round": 0)", {0, 0, -0.5f}, {2, 2, 0.5f}},
        {R"("tube": [[0, 0, 0], [4, 0, 0]], "radius": [1])", {-1, -1, -1}, {5, 1, 1}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.part);
        ExpectBox(Build("{\"parts\": [{" + std::string(c.part) + "}]}").Bounds(), c.min, c.max);
    }
    // None of the parts above may cause a message.
    EXPECT_TRUE(logged.empty());
}

TEST_F(ModelTest, AFaultCostsOnlyItsPart) {
    Mesh& mesh =
        Build(R"({"parts": [{"sphere": 1}, {"box": [1, 1, 1], "color": "octarine"}, {"lathe": [[0], [1, 1]]}]})");
    // Only the box is left. Its unknown colour is reported but does not cost it its shape, while
    // the unknown form and the broken lathe are left out.
    ExpectBox(mesh.Bounds(), {-0.5f, 0, -0.5f}, {0.5f, 1, 0.5f});
    EXPECT_THAT(logged,
                ElementsAre(HasSubstr("sphere"), HasSubstr("a form"), HasSubstr("octarine"), HasSubstr("two numbers")));
}

TEST_F(ModelTest, LessLightGetsBetweenThings) {
    const Form board = RoundedBox({4, 0.2f, 4}, 0.05f);
    std::vector<Vector3> vertices = board.Vertices, normals = board.Normals;
    std::vector<std::uint32_t> indices = board.Indices;
    // Puts a second board one unit above the first. Its indices have to be shifted by the number
    // of vertices in the first, or they would point back at the lower board.
    for (const Vector3& vertex : board.Vertices) vertices.push_back(vertex + Vector3::Up);
    normals.insert(normals.end(), board.Normals.begin(), board.Normals.end());
    for (std::uint32_t index : board.Indices)
        indices.push_back(index + static_cast<std::uint32_t>(board.Vertices.size()));

    const auto light = BakeOcclusion(vertices, normals, indices);
    // Takes the brightest spot on the covered surface and the darkest on the open one, so the
    // limits below hold for every vertex and not just on average.
    float between = 0, above = 1;
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        // Looks only at surfaces facing up: the lower board's top, which the upper one covers, and
        // the upper board's top, which is open.
        if (normals[i].y < 0.9f) continue;
        if (vertices[i].y < 0.5f)
            between = std::max(between, light[i]);
        else
            above = std::min(above, light[i]);
    }
    EXPECT_LT(between, 0.8f);
    EXPECT_GT(above, 0.95f);
}

TEST_F(ModelTest, BonesMoveWhatHangsOnThem) {
    Mesh& mesh = Build(R"({
        "bones": {"Arm": [0, 1, 0], "Arm/Hand": [0, 3, 0]},
        "parts": [{"tube": [[0, 1, 0], [0, 3, 0]], "radius": [0.1], "bones": ["Arm", "Hand"]}]})");
    SceneObject& person = SceneObject::New("Person");
    ShowMesh(person, mesh, &Material::New("Lit"));
    Transform* hand = person.GetTransform().FindPath("Arm/Hand");
    ASSERT_TRUE(hand);
    // Bone positions in the file are measured from the model's origin, not from the parent: the
    // hand is at 3, not at 1 + 3.
    EXPECT_EQ(hand->Position(), (Vector3{0, 3, 0}));

    person.GetTransform().SetPosition({10, 0, 0});
    person.GetTransform().FindChild("Arm")->SetLocalEulerAngles({0, 0, 90});
    DrawList::View everything;
    // Wide enough to keep the person in view after the move to x = 10.
    everything.ToView = Matrix4x4::Orthographic(-50, 50, -50, 50, -50, 50);
    DrawList list(everything, {});
    ASSERT_EQ(list.Opaque().size(), 1u);
    std::span<const Matrix4x4> bones = list.Opaque()[0].Bones;
    ASSERT_EQ(bones.size(), 2u);
    // The matrix takes a point from its place in the unmoved model to the world. The arm now
    // starts at (10, 1, 0), and its turn of 90 degrees about z swings the hand, 2 above it, to 2
    // beside it: (8, 1, 0).
    EXPECT_EQ(bones[1].Point({0, 3, 0}), (Vector3{8, 1, 0}));
}

}  // namespace
}  // namespace engine
