#pragma once

#include "engine/Application.h"

// The key store of the player's system, which keeps passwords encrypted while the player is logged out. Without one,
// passwords aren't kept.
class KeyStore : public System
{
public:
    static KeyStore& Current() { return Application::Current().Get<KeyStore>(); }
    KeyStore();

    std::string Get(const std::string& key) const;                 // empty if there is none
    bool Set(const std::string& key, const std::string& password); // an empty one deletes it; false if that failed

    // Replaces the system's key store during scripted play. Without functions there is no key store.
    using Getter = std::function<std::string(const std::string&)>;
    using Setter = std::function<bool(const std::string&, const std::string&)>;
    void Replace(Getter get, Setter set);

private:
    Getter _get;
    Setter _set;
};
