#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

// The dots of a picture file, from its upper left corner on, row by row. Each has `channels` numbers of 16 bits.
struct Bitmap
{
    int width = 0, height = 0, channels = 0;
    std::vector<std::uint16_t> values;

    const std::uint16_t* At(int column, int row) const
    {
        return &values[static_cast<std::size_t>((row * width + column) * channels)];
    }
};

// 1 channel: grey; 3: red, green and blue. Throws FileError if the file can't be read.
Bitmap ReadBitmap(const std::filesystem::path& file, int channels);
