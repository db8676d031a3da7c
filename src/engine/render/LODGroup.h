#pragma once

#include "engine/render/Renderer.h"

// Shows an object in more or less detail, depending on its distance. The renderers of all other levels are hidden.
class LODGroup : public Component
{
public:
    struct Level
    {
        float distance = 0; // up to which the level shows, times Quality::detailBias; 0: without limit
        std::vector<Ref<Renderer>> renderers;
        void Describe(Fields& fields);
    };

    std::vector<Level> levels; // the first has the most detail

    int LevelAt(float distance) const; // -1: too far to be seen
    void Choose(const Vector3& eye);   // shows the right level for this eye
    void OnEnable() override;
    void OnDisable() override;
    void Describe(Fields& fields) override { fields("levels", levels); }
};
