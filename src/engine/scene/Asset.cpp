/*
 * Indexes the data files by name at the start and reads each one when its name is first asked for.
 * Reading has two steps: objects are first made and registered under their names, then their
 * fields are filled by functions queued in _unread. Because of this, assets can refer to each
 * other in a circle. Finish empties the queue and only then enables the new assets; _isReading
 * makes nested calls leave that work to the outermost one. Templates take part in the same queue,
 * but can also be read at once when their components are needed.
 */
#include "engine/scene/Asset.h"

#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/scene/ObjectReader.h"

REGISTER_TYPE(Asset)

// Reads an asset's fields. References to assets of the same file don't need the file's name.
class Assets::FieldReader : public JsonReader
{
public:
    FieldReader(Assets& assets, JsonValue node, const std::string& file, const Asset& asset)
        : JsonReader(node, Unknown::Report),
          _assets(assets),
          _file(file),
          _asset(asset)
    {
        // Make has already used this field, so it must not be reported as unknown.
        node["type"].MarkRead();
    }

private:
    void Report(const std::string& field, const std::string& what) override
    {
        Log::Error(_file + ": \"" + _asset.Name() + "\" " + field + ": " + what);
    }
    Ref<Object> Find(JsonValue reference, TypeId type) override
    {
        // An object says outright what it means, as {"template": "Tree", "component": "Transform"}
        // or {"asset": "Axe"}. Plain text is looked up by the rules below.
        if (reference.IsObject())
        {
            if (const JsonValue made = reference["template"])
                return PartOf(_assets.FindTemplate(made.Text()), reference["component"].Text(), type);
            return _assets.Resolve(reference["asset"].Text(), type);
        }
        // In "Weapons/Axe" the text "Bow" first means "Weapons/Bow". Looking among loaded assets
        // is enough, as ReadFile registers all entries of a file before their fields are read. A
        // neighbour of the wrong class is passed over.
        if (const auto slash = _asset.Path().find('/'); slash != std::string::npos)
            if (const Ref<Asset> beside =
                    _assets.FindLoaded(_asset.Path().substr(0, slash + 1).append(reference.Text())))
                if (Types::Cast(beside.Get(), type))
                    return beside;
        return _assets.Resolve(reference.Text(), type);
    }

    Assets& _assets;
    const std::string& _file;
    const Asset& _asset;
};

namespace
{
// Catches everything, so that one failing asset doesn't keep the others in Finish from being
// enabled.
void Enable(Asset& asset)
{
    try
    {
        asset.OnEnable();
    }
    catch (...)
    {
        Log::Exception("OnEnable of the asset \"" + asset.Path() + "\" failed: ");
    }
}
} // namespace

Assets::Assets()
{
    namespace fs = std::filesystem;
    const fs::path data = Application::Current().Settings().dataFolder;
    std::error_code error;
    std::vector<fs::path> files;
    // With the error code, a missing or unreadable folder ends the loop instead of throwing.
    for (fs::recursive_directory_iterator at(data, error), end; at != end; at.increment(error))
        if (at->path().extension() == ".json")
            files.push_back(at->path());
    std::sort(files.begin(), files.end()); // so that of two files of one name, the same one wins on every machine
    for (const fs::path& file : files)
    {
        const fs::path place = file.lexically_relative(data);
        if (*place.begin() == "scenes" || place == "scenes.json")
            continue;
        // The key is the file name without folder and extension: items/Axe.json is known as "Axe".
        // Assets and templates have separate maps, so one of each may share a name.
        Files& known = *place.begin() == "templates" ? _templateFiles : _assetFiles;
        const auto [first, isNew] = known.emplace(file.stem().string(), file);
        if (!isNew)
            Log::Error(file.string() + ": the name is taken by " + first->second.string());
    }
}

Assets::~Assets() = default;

void Assets::Stop() // other systems still exist, as an asset may use them
{
    for (const auto& [path, asset] : _assets)
        try
        {
            asset->OnDisable();
        }
        catch (...)
        {
            Log::Exception("OnDisable of the asset \"" + path + "\" failed: ");
        }
}

// ---- Assets ----

Asset& Assets::Add(std::string_view name, std::unique_ptr<Asset> asset)
{
    asset->_path = name;
    asset->_name = name.substr(name.find('/') + 1); // the whole name if there is no slash
    Asset& added = *asset;
    auto& place = _assets[std::string(name)];
    // References to the old asset may still be around, so it is handed to Bury before its place is
    // filled again.
    if (place)
        Bury(std::move(place));
    place = std::move(asset);
    // While files are being read the fields may still be empty, so enabling waits for Finish.
    if (_isReading)
        _new.emplace_back(added);
    else
        Enable(added);
    return added;
}

Ref<Asset> Assets::FindLoaded(std::string_view name) const
{
    const auto found = _assets.find(name);
    return found == _assets.end() ? Ref<Asset>() : Ref<Asset>(found->second);
}

Ref<Asset> Assets::TryLoad(std::string_view name)
{
    if (const Ref<Asset> known = FindLoaded(name))
        return known;
    // The part before the slash names the file: "Weapons/Axe" is looked for in the file "Weapons".
    const auto file = _assetFiles.find(name.substr(0, name.find('/')));
    if (file == _assetFiles.end())
        return {};
    const auto entry = _assetFiles.extract(file); // so that it is read only once, even if it is faulty
    ReadFile(entry.key(), entry.mapped());
    // Within another read this returns at once, and the asset found below may not have its fields
    // yet. Its identity is enough for a reference.
    Finish();
    return FindLoaded(name);
}

Ref<Asset> Assets::Load(std::string_view name)
{
    Ref<Asset> found = TryLoad(name);
    if (!found)
        Log::Error("There is no asset \"" + std::string(name) + "\"");
    return found;
}

void* Assets::Load(std::string_view name, const TypeInfo& type)
{
    const Ref<Asset> found = Load(name);
    // Find casts this pointer back with static_cast, so it must come from type.as, which gives
    // null for an asset of another class.
    void* const result = found ? type.as(found.Get()) : nullptr;
    if (found && !result)
        Log::Error("The asset \"" + std::string(name) + "\" isn't a " + type.name);
    return result;
}

void Assets::ReadFile(const std::string& name, const std::filesystem::path& path)
{
    const std::string file = path.string();
    try
    {
        // Shared with the queued functions, because their nodes point into the document and are
        // read after this method has returned.
        const auto document = std::make_shared<JsonDocument>(::Files::Read(path));
        const JsonValue root = document->Root();
        if (!root.IsObject())
            throw JsonError("expected an object");
        const auto read = [&](const std::string& assetPath, JsonValue node)
        {
            if (const Ref<Asset> asset = Make(assetPath, node, file))
                _unread.push_back(
                    [this, document, node, file, asset]
                    {
                        FieldReader fields(*this, node, file, *asset);
                        asset->Describe(fields);
                        fields.Finish();
                    });
        };
        // A "type" that is text makes the whole file one asset under the file's name. Otherwise
        // each entry becomes an asset: "Axe" in the file "Weapons" is "Weapons/Axe".
        if (root["type"].IsText())
            read(name, root);
        else
            for (JsonValue node = root.First(); node != JsonValue(); node = node.Next())
                read(name + "/" + std::string(node.Key()), node);
    }
    catch (const JsonError& error)
    {
        Log::Error(file + ": " + error.what());
    }
    catch (const std::exception& error)
    {
        Log::Error(error.what());
    }
}

Asset* Assets::Make(const std::string& path, JsonValue node, const std::string& file)
{
    const std::string type(node["type"].Text());
    const TypeInfo* const info = Types::Find(std::string_view(type));
    // Component classes are refused here and other classes by the cast below. Until release, made
    // still owns the object and frees it if it is no asset.
    std::unique_ptr<Object> made = info && info->make && !info->isComponent ? info->make() : nullptr;
    auto* const asset = dynamic_cast<Asset*>(made.get());
    if (!asset)
    {
        Log::Error(file + ": \"" + path + "\" type: there is no asset class \"" + type + "\"");
        return nullptr;
    }
    made.release();
    const bool wasReading = std::exchange(_isReading, true); // Finish enables it
    Add(path, std::unique_ptr<Asset>(asset));
    _isReading = wasReading;
    return asset;
}

void Assets::Finish()
{
    if (std::exchange(_isReading, true))
        return; // the outermost call does the rest
    // Reading fields can load further files, which add to _unread, so the queue is taken out and
    // the loop runs until nothing new appears.
    while (!_unread.empty())
        for (const auto& read : std::exchange(_unread, {}))
            try
            {
                read();
            }
            catch (...)
            {
                Log::Exception("An asset can't be read: ");
            }
    // Cleared before enabling, so that an OnEnable that loads something gets it fully read and
    // enabled. The list is taken out first, since such a load fills _new again.
    _isReading = false;
    for (const Ref<Asset>& asset : std::exchange(_new, {}))
        if (asset)
            Enable(*asset);
}

// ---- Templates ----

GameObject& Assets::AddTemplate(std::string_view name, std::unique_ptr<GameObject> object)
{
    Template& place = _templates[std::string(name)];
    if (place.object)
        Bury(std::move(place.object));
    place.object = std::move(object);
    // Ready also keeps a read that was queued earlier from filling the new object.
    place.state = Template::Ready;
    return *place.object;
}

// Makes an empty object for a template that has a file and queues its reading, so references can
// point to it beforehand. Callers must run Finish afterwards.
Assets::Template* Assets::KnowTemplate(std::string_view name)
{
    const auto known = _templates.find(name);
    if (known != _templates.end())
        return &known->second;
    if (_templateFiles.find(name) == _templateFiles.end())
        return nullptr;
    Template& made = _templates[std::string(name)];
    made.object = GameObject::MakeDetached(name);
    // The reference to made stays valid, as a map doesn't move its elements. The template may have
    // been read or replaced by the time this runs, hence the check.
    _unread.push_back(
        [this, key = std::string(name), &made]
        {
            if (made.state == Template::Known)
                ReadTemplate(key, made);
        });
    return &made;
}

Ref<GameObject> Assets::FindTemplate(std::string_view name)
{
    Template* const found = KnowTemplate(name);
    if (!found)
        throw std::runtime_error("there is no template \"" + std::string(name) + "\"");
    // A template that contains a copy of itself would never end.
    if (found->state == Template::Reading)
        throw std::runtime_error("the template \"" + std::string(name) + "\" is needed to read itself");
    if (found->state == Template::Known)
        ReadTemplate(std::string(name), *found);
    Finish();
    return found->object;
}

// Needs a name that is in _templateFiles. After an error the template still becomes Ready, with
// whatever was read so far, and isn't tried again.
void Assets::ReadTemplate(const std::string& name, Template& made)
{
    const bool wasReading = std::exchange(_isReading, true);
    made.state = Template::Reading;
    const std::string file = _templateFiles.find(name)->second.string();
    try
    {
        const JsonDocument document(::Files::Read(file));
        ObjectReader(file).Read(document.Root(), *made.object);
    }
    catch (const JsonError& error)
    {
        Log::Error(file + ": " + error.what());
    }
    catch (const std::exception& error)
    {
        Log::Error(error.what());
    }
    made.state = Template::Ready;
    _isReading = wasReading;
}

// ---- References ----

Ref<Object> Assets::PartOf(Ref<GameObject> object, std::string_view component, TypeId type)
{
    // With a component name only that component counts, and it must fit the type. Without one, the
    // object itself is tried before its components.
    if (!component.empty())
    {
        const TypeInfo* const info = Types::Find(component);
        const Ref<Object> found = info ? object->GetComponent(*info) : Ref<Object>();
        return found && Types::Cast(found.Get(), type) ? found : Ref<Object>();
    }
    if (Types::Cast(object.Get(), type))
        return object;
    return object->GetComponent(*Types::Find(type));
}

Ref<Object> Assets::Resolve(std::string_view name, TypeId type)
{
    // Assets go first: a template of the same name is reached only if the asset doesn't fit the
    // type.
    const Ref<Asset> asset = TryLoad(name);
    if (asset && Types::Cast(asset.Get(), type))
        return asset;
    if (Template* const known = KnowTemplate(name))
    {
        // A reference to the object itself can do with the empty one, which lets templates refer
        // to each other in a circle.
        if (type != &TypeKey<GameObject> && known->state == Template::Known) // the reference needs its components
            FindTemplate(name);
        Finish();
        if (const Ref<Object> part = PartOf(known->object, {}, type))
            return part;
    }
    const TypeInfo* const info = Types::Find(type);
    throw std::runtime_error(
        "there is no \"" + std::string(name) + "\"" + (info && !info->name.empty() ? " of class " + info->name : ""));
}
