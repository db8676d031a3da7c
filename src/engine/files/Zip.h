#pragma once

#include <filesystem>
#include <span>

// Packs files into a new zip archive, side by side under their own names, and replaces an older archive once it is
// complete. Throws FileError.
void WriteZip(const std::filesystem::path& archive, std::span<const std::filesystem::path> files);
