#include "engine/models/Model.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/data/FieldTypes.h"
#include "engine/data/Json.h"
#include "engine/maths/Matrix.h"
#include "engine/models/Mesh.h"
#include "engine/models/Palette.h"
#include "engine/models/Shapes.h"

#include <algorithm>
#include <limits>
#include <map>
#include <utility>

namespace engine {

namespace {

/// One simple form within a model; docs/content.md explains them. The first of the forms that is given counts.
struct ModelPart {
    Vector3 box;                            ///< width, height, depth; the origin is at the centre of its base
    Vector3 ball;                           ///< diameters, placed like a box
    Vector3 cylinder;                       ///< radius, height, and the upper radius if it differs
    std::vector<std::vector<float>> lathe;  ///< [distance from the axis, height] and perhaps a rounding
    std::vector<std::vector<float>> board;  ///< [x, y] and perhaps a rounding
    float depth = 0.1f;                     ///< of the board
    std::vector<Vector3> tube;
    std::vector<float> radius{0.05f};  ///< of the tube, one for all points or one for each

    float round = 0.03f;  ///< of the edges
    float puff = 0;       ///< how far the sides of a box swell

    std::string color = "white";  ///< a name of content/palette.json, or "#rrggbb"
    float gloss = 0.2f;           ///< 0 is matte cloth, 1 glazed clay
    float glow = 0;
    bool dyed = false;  ///< takes the material's colour and texture, too
    int submesh = 0;    ///< drawn with the material of that number

    Vector3 at;
    Vector3 turn;  ///< degrees
    Vector3 scale = Vector3::One;
    std::string mirror;  ///< "x", "z" or "xz": adds mirrored copies
    int count = 1;       ///< number of copies in a row
    Vector3 step;        ///< offset between those copies

    /// Which bone moves it; along a tube one for each point.
    std::vector<std::string> bones;

    FIELDS(ModelPart, box, ball, cylinder, lathe, board, depth, tube, radius, round, puff, color, gloss, glow, dyed,
           submesh, at, turn, scale, mirror, count, step, bones)
};

/// The contents of a file in content/models/: a model assembled from primitives.
struct ModelDescription {
    std::vector<ModelPart> parts;
    std::map<std::string, Vector3> bones;  ///< their paths below the model's object, and where they are at rest

    FIELDS(ModelDescription, parts, bones)
};

std::vector<OutlinePoint> ReadOutline(const std::vector<std::vector<float>>& points) {
    std::vector<OutlinePoint> outline;
    for (const auto& point : points) {
        if (point.size() < 2 || point.size() > 3) throw FormatError("An outline's point has two numbers, or three.");
        outline.push_back({{point[0], point[1]}, point.size() == 3 ? point[2] : -1});
    }
    return outline;
}

Form FormOf(const ModelPart& part) {
    if (part.box != Vector3::Zero) return RoundedBox(part.box, part.round, part.puff);
    if (part.ball != Vector3::Zero) {
        float largest = std::max({part.ball.x, part.ball.y, part.ball.z});  // sets the tessellation
        Form ball = RoundedBox(Vector3::One * largest, largest / 2);
        for (std::size_t i = 0; i < ball.Vertices.size(); ++i) {
            ball.Vertices[i] *= part.ball / largest;
            ball.Normals[i] = (ball.Normals[i] / part.ball).Normalized();
        }
        return ball;
    }
    if (part.cylinder != Vector3::Zero) {
        float lower = part.cylinder.x, height = part.cylinder.y, upper = part.cylinder.z > 0 ? part.cylinder.z : lower;
        OutlinePoint outline[] = {{{0, 0}}, {{lower, 0}}, {{upper, height}}, {{0, height}}};
        return Lathe(outline, part.round);
    }
    if (part.lathe.size() > 1) return Lathe(ReadOutline(part.lathe), part.round);
    if (part.board.size() > 2) return Extrude(ReadOutline(part.board), part.depth, part.round);
    if (part.tube.size() > 1 && !part.radius.empty()) return Tube(part.tube, part.radius);
    throw FormatError("A part needs a form: box, ball, cylinder, lathe, board or tube.");
}

/// Puts a model together, part by part.
class ModelBuilder {
public:
    explicit ModelBuilder(const ModelDescription& model) {
        for (const auto& [path, rest] : model.bones) {
            _bones.push_back({path, Matrix4x4::Place(-rest, Quaternion::Identity)});
            _boneNames.push_back(path.substr(path.rfind('/') + 1));
        }
    }

    void Add(const ModelPart& part) {
        Form form = FormOf(part);
        Color32 color = ColorOf(part.color);
        Mesh::Finish finish{255, Byte(part.gloss), Byte(part.glow), Byte(part.dyed ? 1 : 0)};
        std::vector<Mesh::BoneWeights> weights = WeightsOf(part, form);
        bool mirrorsX = part.mirror.find('x') != std::string::npos,
             mirrorsZ = part.mirror.find('z') != std::string::npos;
        for (int i = 0; i < part.count; ++i)
            for (float x : {1.0f, -1.0f})
                for (float z : {1.0f, -1.0f}) {
                    if ((x < 0 && !mirrorsX) || (z < 0 && !mirrorsZ)) continue;
                    Vector3 place = part.at + part.step * static_cast<float>(i);
                    Matrix4x4 matrix = Matrix4x4::Place({}, Quaternion::Identity, {x, 1, z}) *
                                       Matrix4x4::Place(place, Quaternion::Euler(part.turn), part.scale);
                    Put(form, matrix, part.submesh);
                    _colors.resize(_vertices.size(), color);
                    _finish.resize(_vertices.size(), finish);
                    _weights.insert(_weights.end(), weights.begin(), weights.end());
                }
    }

    Mesh& Finish() {
        Mesh& mesh = Mesh::New();
        mesh.SetVertices(std::move(_vertices));
        mesh.SetNormals(std::move(_normals));
        mesh.SetUVs(std::move(_uvs));
        mesh.SetColors(std::move(_colors));
        mesh.SetFinish(std::move(_finish));
        for (std::size_t i = 0; i < _submeshes.size(); ++i)
            mesh.SetTriangles(std::move(_submeshes[i]), static_cast<int>(i));
        if (!_bones.empty()) mesh.SetBones(std::move(_bones), std::move(_weights));
        mesh.RequestOcclusion();
        return mesh;
    }

private:
    static std::uint8_t Byte(float part) { return static_cast<std::uint8_t>(Clamp01(part) * 255 + 0.5f); }

    void Put(const Form& form, const Matrix4x4& matrix, int submesh) {
        auto first = static_cast<std::uint32_t>(_vertices.size());
        Matrix4x4 forNormals = matrix.Inverse().Transposed();
        for (const Vector3& vertex : form.Vertices) _vertices.push_back(matrix.Point(vertex));
        for (const Vector3& normal : form.Normals) _normals.push_back(forNormals.Vector(normal).Normalized());
        _uvs.insert(_uvs.end(), form.UVs.begin(), form.UVs.end());

        if (submesh < 0 || submesh > 7) throw FormatError("A model has at most 8 submeshes.");
        if (_submeshes.size() <= static_cast<std::size_t>(submesh))
            _submeshes.resize(static_cast<std::size_t>(submesh) + 1);
        std::vector<std::uint32_t>& indices = _submeshes[static_cast<std::size_t>(submesh)];
        bool isMirrored = Mirrors(matrix);
        for (std::size_t i = 0; i < form.Indices.size(); i += 3) {
            std::uint32_t a = first + form.Indices[i], b = first + form.Indices[i + 1], c = first + form.Indices[i + 2];
            if (isMirrored) std::swap(b, c);
            indices.insert(indices.end(), {a, b, c});
        }
    }

    std::uint8_t FindBone(const std::string& name) const {
        auto found = std::ranges::find(_boneNames, name);
        if (found == _boneNames.end()) throw FormatError("There is no bone \"" + name + "\".");
        return static_cast<std::uint8_t>(found - _boneNames.begin());
    }

    /// Between the points of a tube the surface follows both bones, so that elbows bend softly.
    std::vector<Mesh::BoneWeights> WeightsOf(const ModelPart& part, const Form& form) const {
        std::vector<Mesh::BoneWeights> weights(form.Vertices.size());
        if (part.bones.empty()) return weights;
        std::vector<std::uint8_t> bones;
        for (const std::string& name : part.bones) bones.push_back(FindBone(name));
        for (std::size_t i = 0; i < weights.size(); ++i) {
            float place = bones.size() > 1 ? PlaceAlong(part.tube, form.Vertices[i]) : 0;
            auto bone = std::min(static_cast<std::size_t>(place), bones.size() - 1),
                 next = std::min(bone + 1, bones.size() - 1);
            std::uint8_t share = Byte(place - std::floor(place));
            weights[i] = {{bones[bone], bones[next]}, {static_cast<std::uint8_t>(255 - share), share}};
        }
        return weights;
    }

    /// 1.5 is half way between the second and the third point.
    static float PlaceAlong(const std::vector<Vector3>& path, const Vector3& point) {
        float nearest = std::numeric_limits<float>::max(), place = 0;
        for (std::size_t i = 0; i + 1 < path.size(); ++i) {
            Vector3 way = path[i + 1] - path[i];
            float t = Clamp01(Dot(point - path[i], way) / std::max(way.LengthSquared(), 1e-6f));
            float distance = DistanceSquared(point, path[i] + way * t);
            if (distance < nearest) nearest = distance, place = static_cast<float>(i) + t;
        }
        return place;
    }

    std::vector<Vector3> _vertices, _normals;
    std::vector<Vector2> _uvs;
    std::vector<Color32> _colors;
    std::vector<Mesh::Finish> _finish;
    std::vector<Mesh::BoneWeights> _weights;
    std::vector<std::vector<std::uint32_t>> _submeshes;
    std::vector<Mesh::Bone> _bones;
    std::vector<std::string> _boneNames;
};

}  // namespace

Mesh& BuildModel(const DataValue& description, const std::string& source) {
    ModelDescription model;
    AssetReader reader(source);
    ValueTypeOf<ModelDescription>().Read(&model, description, reader);
    ModelBuilder builder(model);
    for (std::size_t i = 0; i < model.parts.size(); ++i)
        Guarded(source + ", part " + std::to_string(i + 1), [&] { builder.Add(model.parts[i]); });
    return builder.Finish();
}

static const bool modelsAreKnown = Resources::AddKind(
    typeid(Mesh), "models", {".json"},
    [](const ContentFile& file) -> Object* { return &BuildModel(ReadJson(file.Text(), file.Path), file.Path); });

}  // namespace engine
