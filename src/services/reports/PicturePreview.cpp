/*
 * Reduces a PNG to a fixed grid of colours and paints each one as a box. SetPicture must run
 * first, as Paint draws nothing while the grid is empty.
 */
#include "services/reports/PicturePreview.h"

#include "engine/device/Device.h"
#include "engine/files/Bitmap.h"
#include "engine/files/Files.h"
#include "engine/ui/Brush.h"

#include <unistd.h>

namespace Game
{
REGISTER_TYPE(PicturePreview)

void PicturePreview::SetPicture(const std::string& png)
{
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("island-preview-" + std::to_string(getpid()) + ".png");
    Files::WriteNew(file, png);
    const Bitmap bitmap = ReadBitmap(file, 3);
    Files::Delete(file);
    _aspect = static_cast<float>(bitmap.width) / static_cast<float>(bitmap.height);
    _dots.clear();
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            // Takes the pixel in the middle of each cell: at a width of 960, column 0 reads x =
            // 960 / 192 = 5 and column 95 reads 191 * 960 / 192 = 955.
            const auto* const dot =
                bitmap.At((2 * column + 1) * bitmap.width / (2 * columns), (2 * row + 1) * bitmap.height / (2 * rows));
            _dots.emplace_back(dot[0] / 65535.f, dot[1] / 65535.f, dot[2] / 65535.f, 1);
        }
}

void PicturePreview::Paint(const Brush& brush)
{
    const ::Rect frame = brush.Area();
    // The largest area that keeps the aspect: a frame of 200 by 100 with an aspect of 1.5 gives
    // 150 by 100.
    const float width = std::min(frame.width, frame.height * _aspect), height = width / _aspect;
    const ::Rect area{frame.Center().x - width / 2, frame.Center().y - height / 2, width, height};
    const Vector2 size(width / columns, height / rows);
    for (std::size_t i = 0; i < _dots.size(); ++i)
    {
        const auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
        // The dots start at the top while y grows upwards, so row 0 gets the highest y.
        brush.List().AddBox(
            brush.Place({area.x + column * size.x, area.y + area.height - (row + 1) * size.y, size.x, size.y}),
            {.color = brush.Tinted(_dots[i])});
    }
}
} // namespace Game
