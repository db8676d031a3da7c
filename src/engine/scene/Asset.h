#pragma once

#include "engine/Application.h"

class JsonValue;

// Data that designers set and that objects share: item tables, settings, sounds, clips. It has a name, survives scene
// changes, and is compared by identity. A class lists its data in Describe and is registered by REGISTER_TYPE.
class Asset : public Object
{
public:
    const std::string& Name() const { return _name; }
    // The name by which data refers to it: its own, or "File/Name" if its file holds several.
    const std::string& Path() const { return _path; }
    virtual void Describe(Fields&) {}
    virtual void OnEnable() {}  // after it was read or made
    virtual void OnDisable() {} // when the application ends

private:
    friend class Assets;
    std::string _name;
    std::string _path;
};

// All assets and templates by name, read on first use. An asset is in a file of its name anywhere under data/: {"type":
// "ItemConfig", "damage": 3}; a file without a "type" holds several: {"Axe": {"type": …}, "Bow": …}. Templates are
// under data/templates, in the form of scene objects.
class Assets : public System
{
public:
    static Assets& Current() { return Application::Current().Get<Assets>(); }
    Assets();
    ~Assets() override;
    void Stop() override;

    // None, and an error in the log, if there is no asset of this name and class.
    template <class T>
    Ref<T> Find(std::string_view name)
    {
        return Ref<T>(static_cast<T*>(Load(name, Types::Of<T>())));
    }
    // The asset of this name, made with default data if there is none.
    template <class T>
    T& FindOrMake(std::string_view name)
    {
        if (T* known = dynamic_cast<T*>(TryLoad(name).Get()))
            return *known;
        return static_cast<T&>(Add(name, Create<T>()));
    }
    Asset& Add(std::string_view name, std::unique_ptr<Asset> asset);
    // None if it isn't loaded; never reads a file.
    Ref<Asset> FindLoaded(std::string_view name) const;
    // None, and an error in the log, if there is none.
    Ref<Asset> Load(std::string_view name);

    // An object outside any scene. Only read it, and make copies by Instantiate. Throws if there is none of this name.
    Ref<GameObject> FindTemplate(std::string_view name);
    // Replaces a template of the same name.
    GameObject& AddTemplate(std::string_view name, std::unique_ptr<GameObject> object);

    // The object that a reference of this type in data stands for: an asset, a template or a component of one. Throws
    // if there is none.
    Ref<Object> Resolve(std::string_view name, TypeId type);
    // The object itself or one of its components, whichever such a reference means, or none.
    static Ref<Object> PartOf(Ref<GameObject> object, std::string_view component, TypeId type);

private:
    class FieldReader;
    struct Template
    {
        std::unique_ptr<GameObject> object;
        enum State
        {
            Known, // others may refer to it, but it isn't read yet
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
    // Reads the files that were referred to meanwhile, then enables the new assets.
    void Finish();

    Files _assetFiles;
    Files _templateFiles;
    std::map<std::string, std::unique_ptr<Asset>, std::less<>> _assets;
    std::map<std::string, Template, std::less<>> _templates;
    std::vector<std::function<void()>> _unread;
    std::vector<Ref<Asset>> _new; // not yet enabled
    bool _isReading = false;
};
