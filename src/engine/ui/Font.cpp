/*
 * Finds installed typefaces by file name, rasterizes their characters with FreeType and packs them
 * into one atlas texture per font. A request passes through Draw, which measures the character,
 * loads it from the first typeface that has it, finds room through Place and copies its coverage.
 * A full atlas is replaced, which invalidates the UVs handed out before; texts are then refreshed
 * and Rebuilt is raised. Callers should therefore Request a whole text before they read its glyphs
 * one by one.
 */
#include "engine/ui/Font.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/data/Types.h"
#include "engine/images/Texture.h"
#include "engine/materials/Material.h"
#include "engine/text/Text.h"
#include "engine/time/Time.h"
#include "engine/ui/Text.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <optional>
#include <unordered_map>

namespace engine {

// Finding typefaces.

namespace {

/// Where systems keep the typefaces that were installed, and where players put theirs.
std::vector<std::filesystem::path> FontFolders() {
    std::vector<std::filesystem::path> folders;
    if (const char* home = std::getenv("HOME")) folders.push_back(std::filesystem::path(home) / ".local/share/fonts");
    const char* shared = std::getenv("XDG_DATA_DIRS");
    std::string_view list = shared && *shared ? shared : "/usr/local/share:/usr/share";
    while (!list.empty()) {
        // Without a colon, find returns npos, and the limit makes it the end of the list. "/a:/b"
        // gives "/a/fonts", then "/b/fonts".
        const std::size_t end = std::min(list.find(':'), list.size());
        folders.push_back(std::filesystem::path(list.substr(0, end)) / "fonts");
        list.remove_prefix(std::min(end + 1, list.size()));
    }
    folders.push_back("/usr/share/fonts");
    folders.push_back("/system/fonts");
    return folders;
}

/// The files of all installed typefaces, by their names: "Quicksand-Bold".
const std::map<std::string, std::string, std::less<>>& InstalledTypefaces() {
    // The folders are searched once, at the first call. A typeface installed later is not found
    // until the program restarts.
    static const auto files = [] {
        std::map<std::string, std::string, std::less<>> found;
        for (const std::filesystem::path& folder : FontFolders()) {
            std::error_code failure;  // a missing or unreadable folder is skipped
            constexpr auto options = std::filesystem::directory_options::skip_permission_denied;
            for (std::filesystem::recursive_directory_iterator entry(folder, options, failure), end;
                 !failure && entry != end; entry.increment(failure)) {
                const std::string kind = entry->path().extension();
                // The first file of a name wins, because emplace keeps an existing entry. Folders
                // listed earlier, such as the one in the home directory, thus go before the
                // system's.
                if (kind == ".ttf" || kind == ".otf" || kind == ".ttc")
                    found.emplace(entry->path().stem(), entry->path());
            }
        }
        return found;
    }();
    return files;
}

FT_Library Library() {
    // Stays open once made, because each open face depends on it.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

struct FaceCloser {
    void operator()(FT_Face face) const { FT_Done_Face(face); }
};
using Face = std::unique_ptr<std::remove_pointer_t<FT_Face>, FaceCloser>;

Face OpenFace(const std::string& typeface) {
    auto file = InstalledTypefaces().find(typeface);
    FT_Face face = nullptr;
    // Index 0 opens only the first face of a collection file.
    if (file == InstalledTypefaces().end() || FT_New_Face(Library(), file->second.c_str(), 0, &face) != 0) {
        Log::Warning("The typeface \"" + typeface + "\" is not installed.");
        return nullptr;
    }
    FT_Select_Charmap(face, FT_ENCODING_UNICODE);
    return Face(face);
}

constexpr int ownSize = 100;
constexpr int firstAtlasSize = 1024, largestAtlasSize = 4096;
constexpr int tooShortAtlasLife = 120;  ///< frames
constexpr int gap = 2;                  ///< between glyphs, so that none bleeds into its neighbour

}  // namespace

// The atlas.

/// The cached metrics of one character at one size.
struct DrawnGlyph {
    Glyph glyph;
    // Set at the first attempt, even if loading fails, so measuring is tried once. It outlasts a
    // rebuild, as the advance doesn't depend on the atlas; isInAtlas does not.
    bool isMeasured = false;
    bool isInAtlas = false;
};

struct Font::Content {
    std::vector<std::string> names;
    std::vector<Face> faces;  ///< opened when the ones before them lack a character
    std::unordered_map<std::uint64_t, DrawnGlyph> drawings;

    Asset<engine::Material> material;
    Asset<Texture> atlas;
    /// Geometry built before the atlas was rebuilt is still drawn with the old atlas.
    std::vector<std::pair<std::int64_t, Asset<Texture>>> oldAtlases;
    // Glyphs stand side by side on shelves, which are stacked from row 0 on. A shelf becomes as
    // high as its highest glyph.
    int shelfX = gap, shelfY = gap, shelfHeight = 0;
    int rebuilds = 0;
    std::optional<std::int64_t> rebuiltInFrame;

    // A typeface that can't be opened stays in the list as null. That keeps faces and names at the
    // same indices, and the warning is logged once per font.
    FT_Face FaceAt(std::size_t index) {
        while (faces.size() <= index && faces.size() < names.size()) faces.push_back(OpenFace(names[faces.size()]));
        return index < faces.size() ? faces[index].get() : nullptr;
    }
    FT_Face FirstFace() {
        for (std::size_t i = 0; i < names.size(); ++i)
            if (FT_Face face = FaceAt(i)) return face;
        return nullptr;
    }

    // On success the result lies in the face's glyph slot, which the next load from the same face
    // overwrites. Sizes are limited to 1 to 512 pixels, so size 600 gets glyphs of 512.
    bool Load(char32_t character, int size, int flags, FT_Face& face) {
        FT_UInt index = 0;
        for (std::size_t i = 0; i < names.size() && index == 0; ++i)
            if ((face = FaceAt(i))) index = FT_Get_Char_Index(face, character);
        if (index == 0) face = FirstFace();  // glyph 0 is the font's missing-character box
        return face && FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(std::clamp(size, 1, 512))) == 0 &&
               FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING | flags) == 0;
    }

    DrawnGlyph& Measure(char32_t character, int size) {
        // Size in the upper 32 bits, character in the lower: each pair has a key of its own.
        DrawnGlyph& drawing = drawings[static_cast<std::uint64_t>(size) << 32 | character];
        FT_Face face = nullptr;
        if (!std::exchange(drawing.isMeasured, true) && Load(character, size, 0, face))
            drawing.glyph.Advance = static_cast<int>((face->glyph->advance.x + 32) >> 6);
        return drawing;
    }

    void NewAtlas(int size) {
        // Keeps the old texture alive with the frame of its replacement, for DropOldAtlases to
        // destroy later.
        if (atlas) oldAtlases.emplace_back(Time::Frame(), atlas);
        atlas = &Texture::New(size, size, "Glyphs");
        // White throughout, because Draw writes nothing but alpha. Filtering at the edge of a
        // glyph then brings in no dark colour.
        std::fill(atlas->Pixels().begin(), atlas->Pixels().end(), Color32(255, 255, 255, 0));
        // The material is made once and only its texture changes, so whoever holds it gets the new
        // atlas too.
        if (!material) material = &engine::Material::New("Canvas", "Glyphs");
        material->SetMainTexture(atlas.Get());
        shelfX = shelfY = gap;
        shelfHeight = 0;
        for (auto& [key, drawing] : drawings) drawing.isInAtlas = false;
    }

    void DropOldAtlases() {
        std::erase_if(oldAtlases, [](const auto& old) {
            // An atlas replaced in frame 10 is kept during frame 11 and goes at the first Request
            // from frame 12 on.
            if (old.first + 1 >= Time::Frame()) return false;
            Destroy(old.second.Get());
            return true;
        });
    }

    /// Finds room for a glyph; a full atlas is rebuilt with only the glyphs in use. It grows if it fills again soon:
    /// every new glyph uploads the whole atlas, so a larger one is slower.
    std::pair<int, int> Place(int width, int height, Font& font) {
        if (!atlas) NewAtlas(firstAtlasSize);
        for (;;) {
            if (shelfX + width + gap > atlas->Width()) {
                shelfX = gap;
                shelfY += shelfHeight + gap;
                shelfHeight = 0;
            }
            if (shelfY + height + gap <= atlas->Height()) break;
            // Rebuilt in frame 100 and full again in frame 180, it lasted 80 frames, fewer than
            // 120, and so doubles from 1024 to 2048. Otherwise it keeps its size and only sheds
            // the glyphs no longer asked for.
            const bool isTooSmall = rebuiltInFrame && Time::Frame() - *rebuiltInFrame < tooShortAtlasLife;
            NewAtlas(std::min(atlas->Width() * (isTooSmall ? 2 : 1), largestAtlasSize));
            rebuiltInFrame = Time::Frame();
            // Counted before the callbacks run. Request compares this number to learn that its
            // earlier glyphs are gone.
            ++rebuilds;
            // The callbacks may draw glyphs into the new atlas themselves, so the loop then looks
            // for room again instead of assuming an empty one.
            Text::RefreshAll(font);
            Rebuilt()(&font);
        }
        shelfHeight = std::max(shelfHeight, height);
        return {std::exchange(shelfX, shelfX + width + gap), shelfY};
    }

    const Glyph& Draw(char32_t character, int size, Font& font) {
        // The reference outlasts additions to the map while Place runs, since an unordered_map
        // doesn't move its elements when it grows.
        DrawnGlyph& drawing = Measure(character, size);
        FT_Face face = nullptr;
        // After a failed load the glyph keeps whatever metrics it had and is tried again at the
        // next call.
        if (drawing.isInAtlas || !Load(character, size, FT_LOAD_RENDER, face)) return drawing.glyph;
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        const auto [x, y] = Place(width, height, font);
        // FreeType's first row is the top one, the texture's first row the bottom one. With a
        // height of 10, row 0 lands at y + 9. A space has no pixels, so nothing is copied.
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < width; ++column)
                atlas->Pixels()[(y + height - 1 - row) * atlas->Width() + x + column].a =
                    bitmap.buffer[row * bitmap.pitch + column];
        atlas->Apply();

        Glyph& glyph = drawing.glyph;
        glyph.MinX = face->glyph->bitmap_left;
        glyph.MaxX = glyph.MinX + width;
        glyph.MaxY = face->glyph->bitmap_top;
        glyph.MinY = glyph.MaxY - height;
        // One factor serves both axes because the atlas is square.
        const float pixel = 1 / static_cast<float>(atlas->Width());
        const Vector2 min = Vector2{static_cast<float>(x), static_cast<float>(y)} * pixel;
        const Vector2 max = Vector2{static_cast<float>(x + width), static_cast<float>(y + height)} * pixel;
        glyph.Uv = {min, Vector2{min.x, max.y}, max, Vector2{max.x, min.y}};
        drawing.isInAtlas = true;
        return glyph;
    }
};

// The font.

Font::Font(std::string name) : _content(std::make_unique<Content>()) { SetName(std::move(name)); }
Font::~Font() = default;

Font& Font::New(std::string name, std::vector<std::string> typefaces) {
    auto* font = new Font(std::move(name));
    // Only the names are stored. A typeface is opened, or reported as missing, when a character
    // first needs it.
    font->_content->names = std::move(typefaces);
    return *font;
}

Event<Font*>& Font::Rebuilt() {
    static StaticState<std::unique_ptr<Event<Font*>>> rebuilt([] { return std::make_unique<Event<Font*>>(); });
    return **rebuilt;
}

int Font::OwnSize() const { return ownSize; }

int Font::LineHeight() const {
    const FT_Face face = _content->FirstFace();
    // Arabic typefaces ask for more than 2 em, to make room for stacked vowel marks. That tears a paragraph apart.
    constexpr int limit = ownSize * 7 / 5;
    // Scales from the typeface's own units: a height of 1200 at 1000 units per em gives 120, while
    // 2300 would give 230 and is held at 140. A font without a usable typeface falls back to 100.
    return face ? std::min(face->height * ownSize / face->units_per_EM, limit) : ownSize;
}

int Font::Ascent() const {
    FT_Face face = nullptr;
    if (!_content->Load('H', ownSize, 0, face)) return ownSize;
    const int capital = static_cast<int>(face->glyph->metrics.horiBearingY >> 6);
    // The baseline's distance from the top of the line. With a line of 120 and capitals of 70 it
    // is 95, which leaves 25 above and 25 below them.
    return (LineHeight() + capital) / 2;
}

engine::Material& Font::Material() {
    // Called for its side effect: the first atlas also creates the material.
    Atlas();
    return *_content->material;
}

engine::Texture& Font::Atlas() {
    if (!_content->atlas) _content->NewAtlas(firstAtlasSize);
    return *_content->atlas;
}

void Font::Request(std::u32string_view text, int size) {
    _content->DropOldAtlases();
    // If the atlas is rebuilt meanwhile, the earlier characters must be rasterized again.
    for (int tries = 0, before = -1; tries < 4 && before != _content->rebuilds; ++tries) {
        // A pass without a rebuild ends the loop; -1 lets the first one run. The limit of four
        // stops a text that can't fit into even the largest atlas from rebuilding it forever.
        before = _content->rebuilds;
        for (char32_t character : text) _content->Draw(character, size, *this);
    }
}

void Font::Request(std::string_view text, int size) {
    std::u32string characters;
    while (!text.empty()) characters += TakeCharacter(text);
    Request(characters, size);
}

// Returns a copy. This call may itself rebuild the atlas, after which glyphs fetched earlier have
// stale UVs.
Glyph Font::GetGlyph(char32_t character, int size) { return _content->Draw(character, size, *this); }

int Font::Advance(char32_t character, int size) { return _content->Measure(character, size).glyph.Advance; }

/// What a file in content/fonts/ says.
struct FontDescription {
    std::vector<std::string> Typefaces;

    FIELDS(FontDescription, Typefaces)
};
REGISTER_TYPE(FontDescription)

[[maybe_unused]] static const bool fontsAreKnown =
    Resources::AddKind(typeid(Font), "fonts", {".json"}, [](const ContentFile& file) {
        FontDescription description;
        LoadRecord(description, ReadJson(file.Text(), file.Path), file.Path);
        return &Font::New({}, std::move(description.Typefaces));
    });

}  // namespace engine
