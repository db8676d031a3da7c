/*
 * Keeps each secret in a file named after its key, in the Secure folder under the device's files
 * folder. A missing file reads as an empty secret.
 */
#include "engine/device/SecureStorage.h"

#include "engine/device/Device.h"
#include "engine/files/Files.h"

namespace fs = std::filesystem;

namespace
{
fs::path FileOf(std::string_view key)
{
    // The key becomes a file name, so a key like "../x" throws before it can lead elsewhere.
    const auto isAllowed = [](char c)
    { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_'; };
    if (key.empty() || !std::all_of(key.begin(), key.end(), isAllowed))
        throw std::invalid_argument("\"" + std::string(key) + "\" can't be the key of a secret");
    return Device::Current().filesFolder / "Secure" / key;
}
} // namespace

std::string SecureStorage::Get(std::string_view key) const
{
    const fs::path file = FileOf(key);
    return Files::Exists(file) ? Files::Read(file) : std::string();
}

void SecureStorage::Set(std::string_view key, std::string_view secret)
{
    const fs::path file = FileOf(key);
    if (secret.empty())
        return Files::Delete(file);
    Files::MakeFolder(file.parent_path());
    // Closed to other accounts before the secret is written.
    fs::permissions(file.parent_path(), fs::perms::owner_all);
    Files::Write(file, secret);
}
