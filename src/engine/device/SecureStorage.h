#pragma once

#include "engine/Application.h"

// Small secrets that are kept between runs, such as a remembered password. They are apart from the saves, which players
// reset and attach to reports, and only the owner of the machine's account may read them.
class SecureStorage : public System
{
public:
    static SecureStorage& Current() { return Application::Current().Get<SecureStorage>(); }

    // Empty if there is none. A key is made of letters, digits, '-' and '_'.
    std::string Get(std::string_view key) const;
    void Set(std::string_view key, std::string_view secret); // an empty one deletes it
};
