/*
 * Keeps passwords in the desktop's key store through libsecret. The constructor loads the library
 * and wraps its calls in two functions, which Get and Set use. When stepped, or if the library
 * can't be loaded, both stay empty, so Get gives an empty string and Set gives false until Replace
 * puts others in.
 */
#include "engine/device/KeyStore.h"

#include <dlfcn.h>

namespace
{
// The functions of libsecret that the game uses. It is loaded at run time, since some systems don't have it.
struct Library
{
    // The layout is that of libsecret's SecretSchema; the library reads it through a pointer, so
    // neither the order nor the types may change.
    struct Schema
    {
        const char* name;
        int flags;
        struct
        {
            const char* name;
            int type;
        } attributes[32];
        int reserved;
        void* reserved1[7];
    };
    using Lookup = char* (*)(const Schema*, void* cancellable, void** error, ...);
    using Store =
        int (*)(const Schema*, const char* collection, const char* label, const char* password, void*, void**, ...);
    using Clear = int (*)(const Schema*, void*, void**, ...);
    using Free = void (*)(char*);

    Lookup lookup = nullptr;
    Store store = nullptr;
    Clear clear = nullptr;
    Free free = nullptr;
    Schema schema{"island.password", 0, {{"key", 0}}, 0, {}};

    bool Load()
    {
        void* const library = dlopen("libsecret-1.so.0", RTLD_NOW | RTLD_LOCAL);
        if (!library)
            return false;
        const auto find = [library](const char* name) { return dlsym(library, name); };
        lookup = reinterpret_cast<Lookup>(find("secret_password_lookup_sync"));
        store = reinterpret_cast<Store>(find("secret_password_store_sync"));
        clear = reinterpret_cast<Clear>(find("secret_password_clear_sync"));
        free = reinterpret_cast<Free>(find("secret_password_free"));
        // One missing function counts as no library, so the callers needn't check each pointer.
        return lookup && store && clear && free;
    }
};
// The calls take a variable number of arguments, where a plain 0 would be passed as an int instead
// of a pointer.
constexpr const char* endOfAttributes = nullptr;
} // namespace

KeyStore::KeyStore()
{
    if (Application::Current().Settings().isStepped)
        return; // a scripted run neither reads nor changes the player's passwords
    // Both functions share it, so it lives as long as either does.
    const auto library = std::make_shared<Library>();
    if (!library->Load())
        return;
    _get = [library](const std::string& key)
    {
        char* const found = library->lookup(&library->schema, nullptr, nullptr, "key", key.c_str(), endOfAttributes);
        // Copied first, as the found text belongs to libsecret and is freed below.
        const std::string password = found ? found : "";
        if (found)
            library->free(found);
        return password;
    };
    _set = [library](const std::string& key, const std::string& password)
    {
        if (password.empty())
            return library->clear(&library->schema, nullptr, nullptr, "key", key.c_str(), endOfAttributes) != 0;
        return library->store(
                   &library->schema, nullptr, "Island", password.c_str(), nullptr, nullptr, "key", key.c_str(),
                   endOfAttributes) != 0;
    };
}

std::string KeyStore::Get(const std::string& key) const
{
    return _get ? _get(key) : std::string();
}

bool KeyStore::Set(const std::string& key, const std::string& password)
{
    return _set && _set(key, password);
}

void KeyStore::Replace(Getter get, Setter set)
{
    _get = std::move(get);
    _set = std::move(set);
}
