/*
 * Builds, caches and feeds the GLSL programs that draw items and full-screen passes. Of and Step
 * look a program up in one shared map and compile it when it is absent or its GL object is gone.
 * Of also records a slot for each material uniform that the linked program uses, and SetValues
 * later walks these slots to send an item's values. Use must come before SetValues and SetBones,
 * because OpenGL writes uniforms to the current program.
 */
#include "engine/gpu/GpuProgram.h"

#include "engine/assets/ContentFiles.h"
#include "engine/core/Log.h"
#include "engine/render/Quality.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <map>

namespace engine {

namespace {

/// Never freed: the driver releases them when the process ends.
auto& programs = *new std::map<std::string, std::unique_ptr<GpuProgram>>;

/// The driver's info log for a shader or program that failed; empty on success.
std::string InfoLog(GLuint object, bool isProgram) {
    GLint isFine = 0, length = 0;
    (isProgram ? glGetProgramiv : glGetShaderiv)(object, isProgram ? GL_LINK_STATUS : GL_COMPILE_STATUS, &isFine);
    if (isFine) return {};
    (isProgram ? glGetProgramiv : glGetShaderiv)(object, GL_INFO_LOG_LENGTH, &length);
    // The extra character keeps the text from being empty even if the driver gives no log, since
    // callers take an empty text for success.
    std::string text(static_cast<std::size_t>(length) + 1, ' ');
    (isProgram ? glGetProgramInfoLog : glGetShaderInfoLog)(object, length, nullptr, text.data());
    return text;
}

std::string EngineCode(const std::string& name) {
    return ContentFiles::ReadText("shaders/engine/" + name + ".glsl").value_or("");
}

/// Whether all its textures are of one colour.
bool IsPlain(const Shader& shader, const DrawItem& item) {
    // A value that is absent, isn't a texture or holds no texture doesn't count against plainness;
    // only a texture of more than one pixel does.
    return std::ranges::all_of(shader.Values(), [&](const Shader::Value& value) {
        const ShaderInput::Value* given = item.Find(value.Property);
        auto* texture = given ? std::get_if<Asset<Texture>>(given) : nullptr;
        return !texture || !*texture || (*texture)->Width() * (*texture)->Height() == 1;
    });
}

}  // namespace

const GpuProgram& GpuProgram::Of(const Shader& shader, const DrawItem& item, const Texture* texture) {
    // Every switch that alters the source must also be part of the key below, or two different
    // variants would share one program.
    std::string features = item.Bones.empty() ? "" : "#define SKINNED\n";
    if (shader.Moves()) features += "#define MOVES\n";
    if (shader.IsLit()) features += "#define LIT\n";
    if (shader.IsLit() && Quality().Shadows == ShadowKind::All) features += "#define SOFT\n";
    // A texture passed by the caller rules out the plain variant without a look at its size.
    const bool isPlain = !texture && IsPlain(shader, item);
    std::unique_ptr<GpuProgram>& program = programs[shader.Name() + features + (isPlain ? "plain" : "")];
    if (program && program->_program) return *program;

    // The macro that replaces texture() comes after the engine's code, so it affects only the
    // shader's own code and not the sampling in View and Surface.
    std::string code = EngineCode("View") + EngineCode("Surface");
    // Most materials are untextured, and sampling is a large part of a fragment's cost.
    if (isPlain) code += "#define texture(map, place) texelFetch(map, ivec2(0), 0)\n";
    for (const Shader::Value& value : shader.Values()) {
        // A value with a count of 8 is declared as an array, "[8]"; a count of 1 gives a single
        // uniform.
        std::string count = value.Count > 1 ? "[" + std::to_string(value.Count) + "]" : "";
        code += "uniform " + value.Type + " " + value.Property.Text() + count + ";\n";
    }
    program.reset(new GpuProgram(shader.Name(), features, code + shader.Code()));
    // Holding the shader keeps the Value pointers in the slots alive for as long as the program.
    program->_shader = shader.shared_from_this();
    int unit = FirstMaterialUnit;
    for (const Shader::Value& value : shader.Values()) {
        int location = glGetUniformLocation(program->_program.Name(), value.Property.Text().c_str());
        // A uniform that the compiler dropped has location -1 and gets neither a slot nor a
        // texture unit. Two samplers in use get units 2 and 3, as FirstMaterialUnit is 2; other
        // types don't use the unit.
        if (location >= 0) program->_slots.push_back({location, &value, value.Type == "sampler2D" ? unit++ : 0});
    }
    return *program;
}

const GpuProgram& GpuProgram::Step(const std::string& name) {
    std::unique_ptr<GpuProgram>& program = programs[name];
    if (!program || !program->_program)
        program.reset(new GpuProgram(name, "", EngineCode("View") + EngineCode("FullScreen") + EngineCode(name)));
    return *program;
}

GpuProgram::GpuProgram(const std::string& name, const std::string& features, const std::string& code)
    : _program(GpuObject::Type::Program) {
    std::string infoLog;
    GLuint program = _program.Name();
    // Both stages are compiled from the same source, told apart by VERTEX. The version line has to
    // come first in GLSL, and the features precede the code that tests them.
    for (GLenum stage : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        std::string whole =
            "#version 300 es\n" + features + (stage == GL_VERTEX_SHADER ? "#define VERTEX\n" : "") + code;
        const char* text = whole.c_str();
        GLuint shader = glCreateShader(stage);
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        infoLog += InfoLog(shader, false);
        glAttachShader(program, shader);
        // The shader is only marked for deletion here and lives on while it is attached to the
        // program.
        glDeleteShader(shader);
    }
    glLinkProgram(program);
    // The link log is asked for only if both stages compiled, since otherwise the link failure is
    // just a consequence.
    if (infoLog.empty()) infoLog = InfoLog(program, true);
    if (!infoLog.empty()) Log::Error("Shader \"" + name + "\" is not understood: " + infoLog);

    // The program must be current for the sampler units to be set. They are kept in the program,
    // so once is enough, and a name it doesn't use gives location -1, which OpenGL ignores.
    glUseProgram(program);
    GLuint view = glGetUniformBlockIndex(program, "View");
    if (view != GL_INVALID_INDEX) glUniformBlockBinding(program, view, 0);
    glUniform1i(glGetUniformLocation(program, "shadowMap"), DepthUnit);
    glUniform1i(glGetUniformLocation(program, "depthMap"), DepthUnit);
    glUniform1i(glGetUniformLocation(program, "occlusionMap"), OcclusionUnit);
    _bones = glGetUniformLocation(program, "bones");
}

void GpuProgram::Use() const { glUseProgram(_program.Name()); }

// The given texture replaces only "_MainTex"; other samplers keep their own. An item without a
// value for a property gets the shader's default.
void GpuProgram::SetValues(const DrawItem& item, const Texture* texture) const {
    static const ShaderProperty mainTexture("_MainTex");
    for (const Slot& slot : _slots) {
        ShaderProperty property = slot.value->Property;
        const ShaderInput::Value* value = item.Find(property);
        if (!value) value = &slot.value->Default;

        if (slot.value->Type == "sampler2D") {
            auto own = std::get_if<Asset<Texture>>(value);
            const Texture* shown = own ? own->Get() : nullptr;
            if (texture && property == mainTexture) shown = texture;
            // Select the unit first, since uploading a new texture binds it.
            glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(slot.unit));
            glBindTexture(GL_TEXTURE_2D, GpuTexture::Of(shown));
            glUniform1i(slot.location, slot.unit);
        } else if (slot.value->Type == "float") {
            glUniform1f(slot.location, ShaderInput::AsFloat(value));
        } else if (slot.value->Type == "int") {
            glUniform1i(slot.location, ShaderInput::AsInt(value));
        } else if (auto vector = std::get_if<Vector4>(value)) {
            glUniform4fv(slot.location, 1, &vector->x);
        } else if (auto list = std::get_if<std::vector<Vector4>>(value); list && !list->empty()) {
            // A list longer than the declared array is cut: 20 vectors for a count of 8 send 8. An
            // empty list leaves the uniform as it was.
            auto count = std::min(static_cast<int>(list->size()), slot.value->Count);
            glUniform4fv(slot.location, count, &list->front().x);
        }
    }
}

// Sends three vectors for each bone, the first three rows of its matrix, which are the columns of
// the transposed one. The fourth row is left out. Bones after the fortieth are dropped, so at most
// 120 vectors are sent.
void GpuProgram::SetBones(std::span<const Matrix4x4> bones) const {
    constexpr std::size_t most = 40;  // as in Surface.glsl
    std::vector<Vector4> rows;
    for (const Matrix4x4& bone : bones.first(std::min(bones.size(), most))) {
        Matrix4x4 turned = bone.Transposed();
        rows.insert(rows.end(), turned.Columns, turned.Columns + 3);
    }
    if (_bones >= 0) glUniform4fv(_bones, static_cast<GLsizei>(rows.size()), &rows.front().x);
}

}  // namespace engine
