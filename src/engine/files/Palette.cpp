/*
 * Turns colour texts into float colours: hex such as "#ff8000", or a name with an optional opacity
 * such as "red/0.5". The constructor fills the name table with built-in colours, then with
 * palette.json, whose entries replace those of the same name. Lookups parse hex directly and
 * search the application's Palette for names; on failure they return false and leave the caller's
 * colour unchanged.
 */
#include "engine/files/Palette.h"

#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"

#include <charconv>

Palette::Palette()
{
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, const char*>>{
             {"white", "#ffffff"},
             {"black", "#000000"},
             {"red", "#ff0000"},
             {"green", "#008000"},
             {"blue", "#0000ff"},
             {"yellow", "#ffff00"},
             {"orange", "#ffa500"},
             {"grey", "#808080"},
             {"lime", "#00ff00"},
             {"cyan", "#00ffff"}})
        Parse(value, _colors[name]);

    const std::filesystem::path file = Application::Current().Settings().dataFolder / "palette.json";
    if (!Files::Exists(file))
        return;
    try
    {
        const JsonDocument document(Files::Read(file));
        // Compares with JsonValue() because a null member also tests false and would end the loop
        // early; this way it is reported as no colour.
        for (JsonValue color = document.Root().First(); color != JsonValue(); color = color.Next())
            if (!Parse(color.Text(), _colors[std::string(color.Key())]))
                throw JsonError("\"" + std::string(color.Key()) + "\" is no colour");
    }
    catch (const std::exception& error)
    {
        Log::Error(file.string() + ": " + error.what());
    }
}

bool Palette::Parse(std::string_view text, Color& color)
{
    const char* const end = text.data() + text.size();
    std::uint32_t value = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, value, 16).ptr != end)
        return false;
    // Six digits get full opacity: ff8000 becomes ff8000ff, so the parts are 1, 0.502, 0 and 1.
    if (text.size() == 7)
        value = value << 8 | 0xFF;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255; };
    color = {part(24), part(16), part(8), part(0)};
    return true;
}

bool Palette::Find(std::string_view text, Color& color)
{
    if (text.starts_with('#'))
        return Parse(text, color);
    // Without a slash, find gives npos; min makes it the text's length, so the whole text is the
    // name.
    const std::size_t slash = std::min(text.find('/'), text.size());
    float alpha = 1;
    if (slash < text.size())
    {
        const char* const end = text.data() + text.size();
        if (std::from_chars(text.data() + slash + 1, end, alpha).ptr != end)
            return false;
    }
    const auto& colors = Application::Current().Get<Palette>()._colors;
    const auto found = colors.find(text.substr(0, slash));
    if (found == colors.end())
        return false;
    color = found->second;
    // Multiplies, so a palette colour that is already translucent keeps its share: 0.5 with "/0.5"
    // gives 0.25.
    color.a *= alpha;
    return true;
}
