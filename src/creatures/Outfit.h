#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

class Mesh;

namespace Game
{

// What a figure looks like: the skin of each joint, and its colour.
class Outfit : public Asset
{
public:
    struct Part
    {
        std::string joint; // its path below the figure
        Ref<Mesh> mesh;
        Color color;
        void Describe(Fields& fields);
    };

    const std::vector<Part>& Parts() const { return _parts; }
    void Describe(Fields& fields) override;

private:
    std::vector<Part> _parts;
};

// Dresses the figure whose joints stand below it. All that has the same joints can wear the same outfits. Colours that
// joints have of their own tint what they wear.
class FigureOutfit : public Component
{
public:
    void Wear(Ref<Outfit> outfit);

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    Ref<Outfit> _outfit;
    std::map<std::string, Color> _tints; // of the joints
};

} // namespace Game
