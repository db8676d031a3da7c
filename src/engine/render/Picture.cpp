/*
 * Keeps meshes in numbered slots and records the UI as a list of commands. Each command copies the
 * clip, placement and alpha of the moment it is added, so later changes don't touch it. Names and
 * texts go into one shared string, of which a command holds only a range, so commands and string
 * must be cleared together.
 */
#include "engine/render/Picture.h"

#include <glm/trigonometric.hpp>

namespace Render
{

// The first free slot is used again, so the id of a removed mesh may later mean another one. With
// FirstOwn at 7, slot 2 gives id 9.
MeshId Meshes::Add(MeshData data, MeshId far)
{
    size_t slot = 0;
    while (slot < _entries.size() && _entries[slot].used)
        ++slot;
    if (slot == _entries.size())
        _entries.emplace_back();
    Entry& entry = _entries[slot];
    entry.data = std::move(data);
    entry.far = far;
    entry.used = true;
    // Goes on counting when a slot is reused: 1 after Add, 2 after Remove, 3 after the next Add.
    // If it started over, a new mesh could pass for the old one.
    ++entry.revision;
    return MeshId(uint32_t(MeshId::FirstOwn) + uint32_t(slot));
}

// The id of a built-in shape wraps round to a huge index here, for which at() throws.
void Meshes::Replace(MeshId id, MeshData data)
{
    Entry& entry = _entries.at(uint32_t(id) - uint32_t(MeshId::FirstOwn));
    entry.data = std::move(data);
    ++entry.revision;
}

void Meshes::Remove(MeshId id)
{
    Replace(id, {});
    _entries.at(uint32_t(id) - uint32_t(MeshId::FirstOwn)).used = false;
}

Placement Placement::About(Vector2 pivot, float clockwiseDegrees, Vector2 scale)
{
    const float c = std::cos(glm::radians(clockwiseDegrees)), s = std::sin(glm::radians(clockwiseDegrees));
    Placement result{Vector2(c, s) * scale.x, Vector2(-s, c) * scale.y, {0, 0}};
    // The offset is still zero in this call, so the difference is what brings the pivot back to
    // its place. At 90 degrees, pivot (10, 0) lands on (0, 10), which gives the offset (10, -10).
    result.offset = pivot - result(pivot);
    return result;
}

// The reference holds only until the next command is added, as the list may then move.
UiCommand& UiList::Add(UiCommand::Kind kind, const Rectangle& area, const Color& color)
{
    UiCommand& command = _commands.emplace_back();
    command.kind = kind;
    command.clip = clip;
    command.placement = placement;
    command.alpha = alpha;
    command.area = area;
    command.color = command.bottomColor = color;
    return command;
}

void UiList::AddBox(const Rectangle& area, const BoxStyle& style)
{
    AddGradientBox(area, style, style.color);
}

void UiList::AddGradientBox(const Rectangle& area, const BoxStyle& style, const Color& bottomColor)
{
    UiCommand& command = Add(UiCommand::Kind::Box, area, style.color);
    command.bottomColor = bottomColor;
    command.radius = style.radius;
    command.border = style.border;
    command.borderColor = style.borderColor;
}

void UiList::AddImage(const Rectangle& area, std::string_view name, const Color& tint)
{
    UiCommand& command = Add(UiCommand::Kind::Image, area, tint);
    command.first = uint32_t(_texts.size());
    command.count = uint32_t(name.size());
    _texts += name;
}

void UiList::AddText(Vector2 position, std::string_view utf8, float size, const Color& color, bool bold)
{
    UiCommand& command = Add(UiCommand::Kind::Text, {position.x, position.y, 0, 0}, color);
    command.size = size;
    command.bold = bold;
    command.first = uint32_t(_texts.size());
    command.count = uint32_t(utf8.size());
    _texts += utf8;
}

void UiList::AddArc(Vector2 center, float radius, float from, float degrees, const Color& color, float thickness)
{
    const Rectangle area{center.x - radius, center.y - radius, 2 * radius, 2 * radius};
    UiCommand& command = Add(UiCommand::Kind::Arc, area, color);
    command.from = from;
    command.degrees = degrees;
    command.thickness = thickness;
}

void UiList::Clear()
{
    _commands.clear();
    _texts.clear();
    clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    placement = {};
    alpha = 1;
}

// The view points into `_texts`: use it before another text or image is added or the list is
// cleared.
std::string_view UiList::Text(const UiCommand& command) const
{
    return std::string_view(_texts).substr(command.first, command.count);
}

// Single values such as grayscale and screenColor also stay as they were in the last frame.
void Picture::Clear()
{
    world.lights.clear();
    world.instances.clear();
    world.lines.clear();
    world.particles.clear();
    ui.Clear();
}

} // namespace Render
