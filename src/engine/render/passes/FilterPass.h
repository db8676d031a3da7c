#pragma once

#include "engine/render/passes/ShaderProgram.h"
#include "engine/render/Picture.h"

namespace Render
{

// Takes colour out of the whole picture, and lays one over it.
class FilterPass
{
public:
    FilterPass();
    ~FilterPass();
    FilterPass(const FilterPass&) = delete;
    FilterPass& operator=(const FilterPass&) = delete;

    void Draw(const World& world, int width, int height);

private:
    void CopyPicture(int width, int height);

    ShaderProgram _gray, _plain;
    unsigned _emptyArray = 0; // the shaders make the only triangle
    unsigned _copy = 0;
    int _copyWidth = 0, _copyHeight = 0;
};

} // namespace Render
