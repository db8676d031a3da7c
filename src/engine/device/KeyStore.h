#pragma once

#include "engine/Application.h"

// The key store of the player's system, which keeps passwords encrypted for as long as he is away. A machine may have
// none: then nothing is kept.
class KeyStore : public System
{
public:
    static KeyStore& Current() { return Application::Current().Get<KeyStore>(); }
    KeyStore();

    std::string Get(const std::string& key) const;                 // empty if there is none
    bool Set(const std::string& key, const std::string& password); // an empty one deletes it; false if that failed

    // In place of the system's, for scripted play. None takes it away.
    using Getter = std::function<std::string(const std::string&)>;
    using Setter = std::function<bool(const std::string&, const std::string&)>;
    void Replace(Getter get, Setter set);

private:
    Getter _get;
    Setter _set;
};
