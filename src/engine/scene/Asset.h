#pragma once

#include "engine/Application.h"

class JsonValue;

// Data that designers set and that objects share: item tables, settings, sounds, clips. It has a name, lives through
// scene changes, and is compared by identity. A class tells its data in Describe and is registered by REGISTER_TYPE.
class Asset : public Object
{
public:
    const std::string& Name() const { return _name; }
    // What data refers to it by: its name, or "File/Name" for one of several in a file.
    const std::string& Path() const { return _path; }
    virtual void Describe(Fields&) {}
    virtual void OnEnable() {}  // after it was read, or made
    virtual void OnDisable() {} // before it goes

private:
    friend class Assets;
    std::string _name;
    std::string _path;
};

// All assets and templates by name, read when first asked for. An asset stands in a file of its name anywhere under
// data/: {"type": "ItemConfig", "damage": 3}; a file without a "type" holds several: {"Axe": {"type": …}, "Bow": …}.
// Templates stand under data/templates, in the form of scene objects.
class Assets : public System
{
public:
    static Assets& Current() { return Application::Current().Get<Assets>(); }
    Assets();
    ~Assets() override;
    void Stop() override;

    // None, and an error in the log, if there is none of this name and class.
    template <class T>
    Ref<T> Find(std::string_view name)
    {
        return Ref<T>(static_cast<T*>(Load(name, Types::Of<T>())));
    }
    // The one of this name, made now with default data if there is none.
    template <class T>
    T& FindOrMake(std::string_view name)
    {
        if (T* known = dynamic_cast<T*>(TryLoad(name).Get()))
            return *known;
        return static_cast<T&>(Add(name, Create<T>()));
    }
    Asset& Add(std::string_view name, std::unique_ptr<Asset> asset);
    // None if it isn't there; never reads a file.
    Ref<Asset> FindLoaded(std::string_view name) const;
    // None, and an error in the log, if there is none.
    Ref<Asset> Load(std::string_view name);

    // An object that stands in no scene; read it as you like, and make copies by Instantiate. Throws if there is none.
    Ref<GameObject> FindTemplate(std::string_view name);
    // Takes the place of one of this name.
    GameObject& AddTemplate(std::string_view name, std::unique_ptr<GameObject> object);

    // What a reference of this type means in data: an asset, a template or a component of one. Throws if there is no
    // such thing.
    Ref<Object> Resolve(std::string_view name, TypeId type);
    // The object itself or the component that such a reference means, or none.
    static Ref<Object> PartOf(Ref<GameObject> object, std::string_view component, TypeId type);

private:
    class FieldReader;
    struct Template
    {
        std::unique_ptr<GameObject> object;
        enum State
        {
            Known, // others may refer to it
            Reading,
            Ready,
        } state = Known;
    };
    using Files = std::map<std::string, std::filesystem::path, std::less<>>;

    void* Load(std::string_view name, const TypeInfo& type);
    Ref<Asset> TryLoad(std::string_view name);
    void ReadFile(const std::string& name, const std::filesystem::path& file);
    Asset* Make(const std::string& path, JsonValue node, const std::string& file);
    void ReadTemplate(const std::string& name, Template& made);
    Template* KnowTemplate(std::string_view name);
    // Reads what was referred to meanwhile, then enables the new assets.
    void Finish();

    Files _assetFiles;
    Files _templateFiles;
    std::map<std::string, std::unique_ptr<Asset>, std::less<>> _assets;
    std::map<std::string, Template, std::less<>> _templates;
    std::vector<std::function<void()>> _unread;
    std::vector<Ref<Asset>> _new; // not yet enabled
    bool _isReading = false;
};
