/*
 * Turns colours into hex text and back, searches a tree of transforms by name, and puts objects
 * under a set destination. ColorToHex writes a leading '#', which HexToColor rejects, so its
 * result can't be passed straight back.
 */
#include "core/extensions/KitExtensions.h"

#include "engine/scene/GameObject.h"

#include <charconv>

REGISTER_TYPE(TransformHelper)

std::string ColorUtils::ColorToHex(Color32 color)
{
    constexpr const char* digits = "0123456789ABCDEF";
    std::string text = "#";
    for (const std::uint8_t part : {color.r, color.g, color.b})
        text += {digits[part / 16], digits[part % 16]};
    return text;
}

ColorUtils::Color32 ColorUtils::HexToColor(std::string_view hex)
{
    unsigned value = 0;
    const auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
    // Parsing stops at the first character that isn't a hex digit, so "FF80G0" fails on the end
    // check, while "FFF" parses and fails on the size.
    if (hex.size() != 6 || error != std::errc() || end != hex.data() + hex.size())
        throw std::invalid_argument("no colour: " + std::string(hex));
    // "FF8000" gives 255, 128 and 0; alpha keeps its default of 255.
    const auto part = [&](int shift) { return static_cast<std::uint8_t>(value >> shift & 255); };
    return {part(16), part(8), part(0)};
}

Ref<Transform> Sundrift::Extensions::FindDeepChild(const Transform& parent, std::string_view childName)
{
    if (const Ref<Transform> found = parent.Find(childName))
        return found;
    // Searches one child's whole subtree before the next child, so a deep match under the first
    // wins over a shallower one under the second.
    for (int i = 0; i < parent.ChildCount(); ++i)
        if (const Ref<Transform> found = FindDeepChild(*parent.Child(i), childName))
            return found;
    return {};
}

void TransformHelper::SetParrent(Ref<Transform> target)
{
    target->SetParent(destination);
}

void TransformHelper::Methods(MethodList& list)
{
    Component::Methods(list);
    list("SetParrent", &TransformHelper::SetParrent);
}
