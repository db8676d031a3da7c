#pragma once

#include "engine/ui/Graphic.h"

namespace Game
{
// Shows a coarse preview of a picture that was taken while the game runs.
class PicturePreview : public Graphic
{
public:
    void SetPicture(const std::string& png);
    void Paint(const Brush& brush) override;

private:
    static constexpr int columns = 96;
    static constexpr int rows = 54;
    std::vector<Color> _dots; // from the top left, row by row
    float _aspect = 1;        // the picture's width by its height
};
} // namespace Game
