/*
 * Keeps built layers in a folder, so that the same geometry needn't be built twice. KeyOf makes a
 * key from all that goes into the building, and this key both names the file and starts the hash
 * of its content. ReadOrBuild takes the layers from the file if Read accepts it, and otherwise
 * builds them and has them written. A FileError on the way costs only time, since the layers are
 * then built as if there were no folder.
 */
#include "engine/navigation/NavMeshFiles.h"

#include "engine/files/Files.h"
#include "engine/navigation/NavMeshPiece.h"
#include "NavMeshVersion.h"

#include <DetourAlloc.h>
#include <DetourTileCacheBuilder.h>

#include <cinttypes>
#include <cstring>
#include <zlib.h>

namespace fs = std::filesystem;

namespace
{
constexpr std::size_t mostFiles = 4000; // some kilobytes each; the game's own places need a quarter of them

// A change of any single byte always changes the hash.
std::uint64_t Hash(std::uint64_t hash, const void* data, std::size_t size)
{
    // Each step can be undone: the xor, the product with an odd number and the xor with the upper
    // half. Two hashes that differ therefore still differ after the same further words.
    const auto add = [&](std::uint64_t word)
    {
        hash = (hash ^ word) * 0x9E3779B97F4A7C15u;
        hash ^= hash >> 32;
    };
    const auto* bytes = static_cast<const char*>(data);
    for (; size >= sizeof(std::uint64_t); size -= sizeof(std::uint64_t), bytes += sizeof(std::uint64_t))
    {
        std::uint64_t word;
        std::memcpy(&word, bytes, sizeof word);
        add(word);
    }
    // The last word holds the number of bytes left over, 0 to 7, in its first byte and the bytes
    // themselves behind it. 11 bytes make one full word, then a word with a 3 and three bytes.
    // Without the number, trailing zeros wouldn't count.
    std::uint64_t rest = size;
    std::memcpy(reinterpret_cast<char*>(&rest) + 1, bytes, size);
    add(rest);
    return hash;
}

std::uint64_t KeyOf(const NavMeshSoup& soup, const std::pair<int, int>& place)
{
    // Another version text or header size changes the keys, so files from before are no longer
    // found and age until Tidy removes them.
    std::uint64_t key = Hash(sizeof(dtTileCacheLayerHeader), NAV_MESH_VERSION, std::strlen(NAV_MESH_VERSION));
    const auto add = [&](std::uint64_t number) { key = Hash(key, &number, sizeof number); };
    add(static_cast<std::uint64_t>(place.first));
    add(static_cast<std::uint64_t>(place.second));
    // The same corners make another mesh if they are divided otherwise into ground, roofs and
    // solids, so the bounds count too.
    add(soup.groundEnd);
    add(soup.roofsEnd);
    for (const NavMeshGeometry::Solid& solid : soup.solids)
        add(solid.end * 2 + solid.isBank);
    // The corners count bit by bit, so even the slightest move leads to another file.
    return Hash(key, soup.corners.data(), soup.corners.size() * sizeof(Vector3));
}

void Append(std::string& text, const void* data, std::size_t size)
{
    text.append(reinterpret_cast<const char*>(&size), sizeof size);
    text.append(static_cast<const char*>(data), size);
}

// What Append has written, one after the other.
std::string_view Take(std::string_view& text)
{
    // The size is believed as it stands, so the text must be just what Append wrote; Read makes
    // sure of that through the hash. The result points into the text and mustn't outlive it.
    std::size_t size;
    std::memcpy(&size, text.data(), sizeof size);
    const std::string_view taken = text.substr(sizeof size, size);
    text.remove_prefix(sizeof size + size);
    return taken;
}

std::string Pack(const std::vector<NavMeshLayer>& layers)
{
    std::string text;
    for (const NavMeshLayer& layer : layers)
    {
        // Unpack takes the four parts in this same order, and nothing in the text names them.
        Append(text, layer.data.get(), static_cast<std::size_t>(layer.size));
        Append(text, layer.heights.data(), layer.heights.size());
        Append(text, layer.hasGround.data(), layer.hasGround.size());
        Append(text, layer.polygons.data(), layer.polygons.size());
    }
    return text;
}

std::vector<NavMeshLayer> Unpack(std::string_view text)
{
    std::vector<NavMeshLayer> layers;
    while (!text.empty())
    {
        NavMeshLayer& layer = layers.emplace_back();
        const std::string_view data = Take(text);
        layer.size = static_cast<int>(data.size());
        // The layer needs its own copy, since the text that the view points into is gone once Read
        // returns.
        layer.data.reset(static_cast<unsigned char*>(dtAlloc(data.size(), DT_ALLOC_PERM)));
        std::ranges::copy(data, layer.data.get());
        for (std::vector<unsigned char>* const part : {&layer.heights, &layer.hasGround, &layer.polygons})
        {
            const std::string_view taken = Take(text);
            part->assign(taken.begin(), taken.end());
        }
    }
    return layers;
}

// The file begins with two numbers: a hash of all that follows, and the unpacked size.
using Number = std::uint64_t;

// None if the file isn't there or isn't whole. The library trusts its data, so nothing else may reach it.
std::optional<std::vector<NavMeshLayer>> Read(const fs::path& file, std::uint64_t key)
{
    if (!Files::Exists(file))
        return std::nullopt;
    const std::string content = Files::Read(file);
    if (content.size() < 2 * sizeof(Number))
        return std::nullopt;
    Number hash, size;
    std::memcpy(&hash, content.data(), sizeof hash);
    std::memcpy(&size, content.data() + sizeof hash, sizeof size);
    // As the hash starts from the key, a whole file that was put under another key's name is
    // turned down too. The unpacked size is covered as well, so it can be relied on for the room
    // below.
    if (hash != Hash(key, content.data() + sizeof hash, content.size() - sizeof hash))
        return std::nullopt;
    std::string text(size, 0);
    const auto* const packed = reinterpret_cast<const Bytef*>(content.data() + 2 * sizeof(Number));
    if (uncompress(reinterpret_cast<Bytef*>(text.data()), &size, packed, content.size() - 2 * sizeof(Number)) != Z_OK)
        return std::nullopt;
    return Unpack(text);
}

void Write(const fs::path& file, std::uint64_t key, const std::vector<NavMeshLayer>& layers)
{
    const std::string text = Pack(layers);
    // The size has three meanings in turn: the room for the worst case, then the packed length
    // that compress2 puts there, and last the unpacked length that goes into the file. The content
    // must therefore be cut to length before the last change.
    Number size = compressBound(text.size());
    std::string content(2 * sizeof(Number) + size, 0);
    auto* const packed = reinterpret_cast<Bytef*>(content.data() + 2 * sizeof(Number));
    if (compress2(packed, &size, reinterpret_cast<const Bytef*>(text.data()), text.size(), Z_BEST_SPEED) != Z_OK)
        return;
    content.resize(2 * sizeof(Number) + size);
    size = text.size();
    std::memcpy(content.data() + sizeof(Number), &size, sizeof size);
    // This comes last because it covers the size as well as the packed bytes.
    const Number hash = Hash(key, content.data() + sizeof hash, content.size() - sizeof hash);
    std::memcpy(content.data(), &hash, sizeof hash);
    Files::Write(file, content);
}

// Deletes the files that haven't been used for longest, if there are too many. Others than those named after a key may
// be somebody's own.
void Tidy(const fs::path& folder)
{
    std::error_code ignored;
    std::vector<std::pair<fs::file_time_type, fs::path>> files;
    for (const fs::path& file : Files::List(folder))
        if (file.filename().native().find_first_not_of("0123456789abcdef") == std::string::npos)
            files.emplace_back(fs::last_write_time(file, ignored), file);
    if (files.size() <= mostFiles)
        return;
    std::ranges::sort(files);
    // The oldest come first, and what remains in the list is deleted. Of 4100 files the oldest
    // 2100 go and 2000 stay, which leaves room for many new ones before the next clearing.
    files.resize(files.size() - mostFiles / 2);
    for (const auto& [time, file] : files)
        fs::remove(file, ignored);
}
} // namespace

std::vector<NavMeshLayer> NavMeshFiles::ReadOrBuild(const NavMeshSoup& soup, const std::pair<int, int>& place)
{
    // Without a folder nothing is stored, and a place without corners isn't worth a file.
    if (_folder.empty() || soup.corners.empty())
        return BuildLayers(soup, place);
    const std::uint64_t key = KeyOf(soup, place);
    // 16 digits and the closing zero. Tidy knows the files by these lower-case digits, so the two
    // must change together.
    std::array<char, 17> name;
    std::snprintf(name.data(), name.size(), "%016" PRIx64, key);
    const fs::path file = _folder / name.data();
    try
    {
        if (auto layers = Read(file, key))
        {
            std::error_code ignored;
            fs::last_write_time(file, fs::file_time_type::clock::now(), ignored); // see Tidy
            return std::move(*layers);
        }
    }
    catch (const FileError&)
    {
    }
    // A file that was turned down is replaced below, as the new one gets the same name.
    auto layers = BuildLayers(soup, place);
    try
    {
        // The folder is made and tidied when there is first something to store, and other threads
        // wait for it meanwhile. If this throws, it doesn't count as done, and the next call tries
        // again.
        std::call_once(
            _isPrepared,
            [&]
            {
                Files::MakeFolder(_folder);
                Tidy(_folder);
            });
        if (Files::FreeBytes(_folder) >= _leftFree)
            Write(file, key, layers);
    }
    catch (const FileError&) // then it is made anew in each game
    {
    }
    return layers;
}
