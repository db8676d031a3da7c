/*
 * Reads a PNG file whole through Files::Read and lets stb_image, whose code is compiled privately
 * here, decode it from memory.
 */
#include "engine/files/Bitmap.h"

#include "engine/files/Files.h"

#include <memory>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_NO_STDIO
#include <stb_image.h>

Bitmap ReadBitmap(const std::filesystem::path& file, int channels)
{
    const std::string content = Files::Read(file);
    Bitmap bitmap{.channels = channels};
    // The library converts the picture to the wanted number of channels and stretches 8-bit
    // values, so that 255 becomes 65535.
    const std::unique_ptr<stbi_us, void (*)(void*)> values(
        stbi_load_16_from_memory(
            reinterpret_cast<const stbi_uc*>(content.data()), static_cast<int>(content.size()), &bitmap.width,
            &bitmap.height, nullptr, channels),
        stbi_image_free);
    if (!values)
        throw FileError("Can't read the picture \"" + file.string() + "\": " + stbi_failure_reason());
    bitmap.values.assign(values.get(), values.get() + bitmap.width * bitmap.height * channels);
    return bitmap;
}
