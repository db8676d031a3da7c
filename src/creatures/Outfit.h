#pragma once

#include "engine/math/Shapes.h"
#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

class Mesh;

namespace Game
{

// The look of a figure: the skin of each joint, and its colour.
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

// Puts outfits on the figure whose joints are below its object. Figures with the same joints can wear the same outfits.
// The colour of a joint tints the skin on it.
class FigureOutfit : public Component
{
public:
    struct Touch
    {
        float distance = 0; // along the ray
        Ref<Transform> joint;
    };

    void Wear(Ref<Outfit> outfit);
    // Where the ray first meets the figure; none if it misses it. Each skin counts as the box around it.
    std::optional<Touch> Raycast(const Ray& ray) const;

    void Awake() override;
    void Describe(Fields& fields) override;

private:
    Ref<Outfit> _outfit;
    std::map<std::string, Color> _tints; // of the joints
};

} // namespace Game
