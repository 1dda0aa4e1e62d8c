/*
 * Builds objects and components from the JSON of a scene or template. In the first round Begin
 * makes an object or takes one from the template, and Complete applies its own keys, creates its
 * components and goes down into its children. The components' fields wait in `_parts` until Fill
 * reads them in the second round, when Resolve can find every object that was made. The reader
 * keeps pointers into the parsed JSON, so the document has to outlive it. LoadTemplate and
 * ReadScene both come in through MakeObjects, which uses a new reader for each file.
 */
#include "engine/assets/SceneFile.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/ContentFiles.h"
#include "engine/assets/Resources.h"
#include "engine/core/Callback.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TypeNames.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Layer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

/// A part of the JSON document, kept unparsed.
struct Piece {
    // Null when the file doesn't have the key. Otherwise it points into the document and is valid
    // only as long as that is.
    const DataValue* Data = nullptr;
};

/// The keys of an object in a file, apart from its components.
struct ObjectText {
    // Optional, because a key that is absent has to leave the value from the template alone.
    std::optional<std::string> name, use, model, material, tag, layer;
    std::optional<bool> active;
    std::optional<Vector3> at, scale;
    std::optional<Quaternion> turn;
    Piece rect, children;

    FIELDS(ObjectText, name, use, model, material, tag, layer, active, at, scale, turn, rect, children)
};

}  // namespace

// Makes a Piece usable as a field: reading only notes where the data is, and writing and copying
// do nothing.
template <>
struct ValueTypeFor<Piece> {
    class PieceType final : public ValueType {
    public:
        void Read(void* value, const DataValue& data, FieldReader&) const override {
            static_cast<Piece*>(value)->Data = &data;
        }
        void Write(const void*, DataValue&) const override {}
        void Copy(void*, const void*, const CopyMap&) const override {}
    };
    static constexpr PieceType Type;
};

namespace {

/// Works in two rounds: first all objects and components, then their fields, which may refer to any of them.
class SceneReader final : public AssetReader {
public:
    explicit SceneReader(const std::string& file) : AssetReader(file) {}

    std::vector<SceneObject*> Read(const DataValue& file) {
        // Top-level objects have no template children to override.
        Children none;
        if (file.Is<DataValue::Array>())
            ReadChildren(file, nullptr, none);
        else
            Complete(Begin(file, nullptr, none));
        // Must wait for the whole tree: a field of the first object may refer to the last one.
        for (const Part& part : _parts) Fill(part);
        // Hands the list over and leaves the reader without it, so a reader serves one call.
        return std::move(_roots);
    }

    void Resolve(const Reference& reference, const DataValue& data) override {
        if (reference.IsAsset) return AssetReader::Resolve(reference, data);
        const std::string& path = PathOf(data);
        SceneObject* target = FindObject(path);
        if (!target) Fail("there is no object \"" + path + "\"");
        // The object itself is offered first, then its components in order, until one is accepted.
        // A renderer wanted from "Shop/Lamp" is thus the first component of Lamp that fits.
        if (reference.Set(reference.Member, target)) return;
        for (Component* component : target->Components())
            if (reference.Set(reference.Member, component)) return;
        Fail("\"" + path + "\" has no " + SimpleTypeName(reference.Type));
    }

protected:
    void ReadUnknown(void* record, std::string_view name, const DataValue& data) override {
        // While an object's own keys are read, any key that ObjectText doesn't have is taken for a
        // component. It is only noted here, as the object may not exist yet.
        if (record == _text) {
            _texts.emplace_back(name, &data);
        } else if (_component && record == WholeOf(*_component) && name == "enabled") {
            // Reached only if the component's record has no field "enabled" of its own.
            bool isEnabled = true;
            ValueTypeOf<bool>().Read(&isEnabled, data, *this);
            _component->SetEnabled(isEnabled);
        } else {
            AssetReader::ReadUnknown(record, name, data);
        }
    }
    // Adds the current object's path to the file, as in "scenes/Main.json, Shop/Door", so that a
    // message shows its place.
    std::string Source() const override {
        std::string place = _object ? _object->Path() : "";
        return place.empty() ? AssetReader::Source() : AssetReader::Source() + ", " + place;
    }

private:
    /// The children from a template that the file has not overridden yet.
    using Children = std::vector<SceneObject*>;
    /// A component with its name and fields in the file.
    using ComponentText = std::pair<std::string_view, const DataValue*>;
    // One entry of the second round: a component that exists, and the JSON that is still to be
    // read into it.
    struct Part {
        engine::Component* Component;
        ComponentText Text;
    };

    /// An object whose own keys are read, but not yet its components and children.
    struct Draft {
        SceneObject* Object;
        ObjectText Text;
        std::vector<ComponentText> Components;
    };

    void ReadChildren(const DataValue& list, SceneObject* parent, Children& known) {
        std::size_t index = 0;
        for (const DataValue& item : ItemsOf(list, *this)) {
            // Stays empty if Begin fails; the item is then skipped and the next one is read.
            std::optional<Draft> draft;
            {
                // Covers only Begin, while the object may have no path yet. Complete makes it the
                // current object, and messages name it by its path.
                Step step(*this, parent ? "children" : "", index++);
                Tolerate([&] { draft = Begin(item, parent, known); });
            }
            if (draft) Complete(*draft);
        }
    }

    Draft Begin(const DataValue& data, SceneObject* parent, Children& known) {
        Draft draft{};
        _text = &draft.Text;
        ValueTypeOf<ObjectText>().Read(&draft.Text, data, *this);
        _text = nullptr;
        // Takes the collected components along and leaves the list empty for the next object.
        draft.Components = std::exchange(_texts, {});

        const ObjectText& text = draft.Text;
        // Without "use", an item overrides the template's child of the same name. With "use" it is
        // always a new object, even if a child has that name.
        if (!text.use) draft.Object = TakeByName(known, text.name.value_or(""));
        if (!draft.Object) draft.Object = &New(text, parent);
        return draft;
    }

    void Complete(Draft draft) {
        SceneObject& object = *draft.Object;
        const ObjectText& text = draft.Text;
        if (!object.Parent()) _roots.push_back(&object);
        // Remembered and put back at the end, because reading the children comes through here
        // again and changes it.
        SceneObject* above = std::exchange(_object, &object);

        // Before the children are listed below, since a model may bring bones that the file can
        // override.
        if (text.model || text.material) SetLooks(object, text);
        if (text.name) object.SetName(*text.name);
        if (text.active) object.SetActive(*text.active);
        if (text.tag) object.SetTag(*text.tag);
        // Before the children, too: those that are new take over this layer in New, and one with
        // its own "layer" can still change it afterwards.
        if (text.layer) SetLayer(object, *text.layer);
        for (const ComponentText& component : draft.Components) MakeComponents(object, component);
        Place(object, text);
        if (text.children.Data) {
            Children known;  // from the template, or the bones of the model
            // Listed before any child is read, so objects made from the file are never in it. Two
            // new items with the same name therefore give two objects.
            for (Transform* child : object.GetTransform().Children()) known.push_back(&child->Owner());
            Tolerate([&] { ReadChildren(*text.children.Data, &object, known); });
        }
        _object = above;
    }

    static SceneObject* TakeByName(Children& known, std::string_view name) {
        auto found =
            std::ranges::find(known, name, [](SceneObject* child) -> std::string_view { return child->Name(); });
        if (found == known.end()) return nullptr;
        SceneObject* child = *found;
        // Each child can be taken once. A second item with the same name finds the next child so
        // called, or else becomes a new object.
        known.erase(found);
        return child;
    }

    /// An empty object, or a copy of the template that the file wants to use.
    SceneObject& New(const ObjectText& text, SceneObject* parent) {
        auto source = text.use ? Resources::Load<SceneObject>(*text.use) : nullptr;
        if (text.use && !source) Skip("there is no template \"" + *text.use + "\"");
        SceneObject& object = source ? CloneTemplate(*source) : SceneObject::NewTemplate("", text.rect.Data != nullptr);
        if (parent) object.GetTransform().SetParent(&parent->GetTransform(), false);
        if (parent) InheritLayer(object, parent->Layer());
        return object;
    }

    /// Children that a template has put on another layer keep that layer.
    static void InheritLayer(SceneObject& object, int layer) {
        // Stops at an object with its own layer, along with all below it. Under a parent on layer
        // 5, a child on the default layer moves to 5, while a child on layer 3 keeps its whole
        // branch unchanged.
        if (object.Layer() != Layer::Default) return;
        object.SetLayer(layer);
        for (Transform* child : object.GetTransform().Children()) InheritLayer(child->Owner(), layer);
    }

    void SetLooks(SceneObject& object, const ObjectText& text) {
        auto material = text.material ? Resources::Load<Material>(*text.material) : nullptr;
        if (text.material && !material) Skip("there is no material \"" + *text.material + "\"");
        if (text.model) {
            auto mesh = Resources::Load<Mesh>(*text.model);
            if (!mesh) return Skip("there is no model \"" + *text.model + "\"");
            ShowMesh(object, *mesh, material.Get());
            // Only fills a gap; Complete sets the file's own name afterwards.
            if (object.Name().empty()) object.SetName(mesh->Name());
        } else if (auto* renderer = object.Get<Renderer>(); renderer && material) {
            renderer->Materials = {material};
        }
    }

    void SetLayer(SceneObject& object, const std::string& name) {
        int layer = Layer::Find(name);
        if (layer < 0) return Skip("there is no layer \"" + name + "\"");
        object.SetLayerBelow(layer);
    }

    void Place(SceneObject& object, const ObjectText& text) {
        Transform& transform = object.GetTransform();
        // Only the keys that the file has are set, so a template's position survives a file that
        // gives just "scale".
        if (text.at) transform.SetLocalPosition(*text.at);
        if (text.turn) transform.SetLocalRotation(*text.turn);
        if (text.scale) transform.SetLocalScale(*text.scale);
        if (!text.rect.Data) return;
        Step step(*this, "rect");
        // Tolerated separately, so an error in "rect" doesn't cost the object its children.
        Tolerate([&] { object.GetOrAdd<RectTransform>().Read(*text.rect.Data); });
    }

    /// One component, or several of the same type from a list. Those that the object has already are filled first.
    void MakeComponents(SceneObject& object, const ComponentText& text) {
        const auto& [name, data] = text;
        Step step(*this, name);
        const TypeInfo* type = Types::Find(name);
        // A name shared by several types is refused instead of taking whichever Find returned.
        if (auto all = Types::FindAll(name); all.size() > 1)
            return Skip("several are called so: write " + all.front()->FullName + " or " + all.back()->FullName);
        if (!type || !Types::IsA(type->Type, typeid(Component))) return Skip("there is no such component");
        std::vector<Component*> present;
        // Compares the exact type: a component of a derived type is not filled under the name of
        // its base.
        for (Component* component : object.Components())
            if (&component->Type() == type) present.push_back(component);
        // Null removes what the template brought: every component of exactly this type.
        if (data->IsNull()) {
            for (Component* component : present) DestroyNow(component);
            return;
        }
        const auto* list = data->As<DataValue::Array>();
        // With two components present and three entries in the list, the first two are filled and
        // the third is added. Components beyond the end of the list keep their values, and an
        // empty list changes nothing.
        for (std::size_t i = 0; i < (list ? list->size() : 1); ++i)
            Tolerate([&] {
                Component* component = i < present.size() ? present[i] : &object.Add(*type);
                // Only queued: its references may name objects that are read later.
                _parts.push_back({component, {name, list ? &(*list)[i] : data}});
            });
    }

    // Reading the fields.

    void Fill(const Part& part) {
        // ReadUnknown needs the component for "enabled"; messages and FindObject start from its
        // object.
        _component = part.Component;
        _object = &_component->Owner();
        Step step(*this, part.Text.first);
        Tolerate([&] {
            if (const RecordType* record = _component->Type().Record)
                return record->Read(WholeOf(*_component), *part.Text.second, *this);
            // A component type without a record can still be switched by "enabled"; other names go
            // on to the base class.
            for (const auto& [name, value] : MembersOf(*part.Text.second, *this)) {
                Step member(*this, name);
                ReadUnknown(WholeOf(*_component), name, value);
            }
        });
    }

    /// Resolves a path relative to the referring object: among its children first, then its siblings, then its parent's
    /// siblings, and so on.
    SceneObject* FindObject(const std::string& path) const {
        if (path == ".") return _object;
        // For a component on "Shop/Door", the path "Lamp" is looked for below Door, then below
        // Shop, and so on up to the root.
        for (Transform* at = &_object->GetTransform(); at; at = at->Parent())
            if (Transform* found = at->FindPath(path)) return &found->Owner();
        // Roots have no common parent, so the loop above can't reach one by its name.
        // "Shop/Door/Lamp" is split into the root "Shop" and the path "Door/Lamp" below it.
        std::string_view first = std::string_view(path).substr(0, path.find('/'));
        for (SceneObject* root : _roots) {
            // Roots may share a name. A longer path is tried in each of them, while a single name
            // gives the first.
            if (root->Name() != first) continue;
            if (first.size() == path.size()) return root;
            if (Transform* found = root->GetTransform().FindPath(path.substr(first.size() + 1))) return &found->Owner();
        }
        return nullptr;
    }

    /// An error in a file is logged and skips only the part in which it occurs.
    template <class Read>
    void Tolerate(Read&& read) {
        try {
            read();
        } catch (const Error& error) {
            Log::Warning(error.Message());
        }
    }

    std::vector<SceneObject*> _roots;
    std::vector<Part> _parts;
    // Null except while Begin reads an object's keys, which is how ReadUnknown tells components
    // from unknown fields.
    const ObjectText* _text = nullptr;  ///< the one being read; its unknown members are components
    std::vector<ComponentText> _texts;
    // The object being worked on: paths are resolved from it, and messages name it.
    SceneObject* _object = nullptr;
    Component* _component = nullptr;
};

Object* LoadTemplate(const ContentFile& file) {
    auto objects = MakeObjects(ReadJson(file.Text(), file.Path), file.Path);
    if (objects.size() == 1) return objects.front();
    // The loader returns nothing in this case, so the objects already made have to be destroyed
    // before it throws. This includes an empty list, which gives 0 objects.
    for (SceneObject* object : objects) DestroyNow(object);
    throw FormatError(file.Path + ": a template is one object, not " + std::to_string(objects.size()));
}

const bool templatesAreKnown = Resources::AddKind(typeid(SceneObject), "templates", {".json"}, &LoadTemplate);

}  // namespace

std::vector<SceneObject*> MakeObjects(const DataValue& file, const std::string& source) {
    return SceneReader(source).Read(file);
}

std::optional<std::vector<SceneObject*>> ReadScene(const std::string& name) {
    std::vector<std::string> paths = ContentFiles::Below("scenes");
    // Subfolders count, and the slash makes the whole file name match: "Main" finds
    // "scenes/town/Main.json" but not "scenes/OldMain.json".
    std::erase_if(paths, [&](const std::string& path) { return !path.ends_with("/" + name + ".json"); });
    if (paths.size() > 1) Log::Error("Two scenes are named \"" + name + "\": " + paths[0] + " and " + paths[1] + ".");
    // Two matches are treated like a missing scene rather than picking one.
    if (paths.size() != 1) return std::nullopt;

    const std::string& path = paths.front();
    auto text = ContentFiles::ReadText(path);
    std::optional<std::vector<SceneObject*>> roots;
    // If this fails, `roots` stays empty, and the caller gets none instead of an empty scene.
    if (text) Guarded("loading " + path, [&] { roots = MakeObjects(ReadJson(*text, path), path); });
    return roots;
}

}  // namespace engine
