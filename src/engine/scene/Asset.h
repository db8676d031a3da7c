#pragma once

#include "engine/Application.h"

// Data that designers set and that objects share: item tables, settings, sounds, clips. It has a name, lives through
// scene changes, and is compared by identity. A class tells its data in Describe.
class Asset : public Object
{
public:
    const std::string& Name() const { return _name; }
    const std::string& Path() const { return _name; } // what data refers to it by
    virtual void Describe(Fields&) {}
    virtual void OnEnable() {}  // after it was read, or made
    virtual void OnDisable() {} // before it goes

private:
    friend class Assets;
    std::string _name;
};

// All assets by name. Those under data/ are read when first asked for.
class Assets : public System
{
public:
    static Assets& Current() { return Application::Current().Get<Assets>(); }
    ~Assets() override;

    // None, and an error in the log, if there is none of this name and class.
    template <class T>
    Ref<T> Find(std::string_view name)
    {
        return Ref<T>(dynamic_cast<T*>(Load(name).Get()));
    }
    // The one of this name, made now with default data if there is none.
    template <class T>
    T& FindOrMake(std::string_view name)
    {
        if (T* known = dynamic_cast<T*>(FindLoaded(name).Get()))
            return *known;
        return static_cast<T&>(Add(name, Create<T>()));
    }
    Asset& Add(std::string_view name, std::unique_ptr<Asset> asset);
    // None if it isn't there; never reads a file.
    Ref<Asset> FindLoaded(std::string_view name) const;
    Ref<Asset> Load(std::string_view name);
    // What a reference of this type in data means. Throws if there is no such thing.
    Ref<Object> Resolve(std::string_view name, TypeId type);

private:
    std::map<std::string, std::unique_ptr<Asset>, std::less<>> _assets;
};
