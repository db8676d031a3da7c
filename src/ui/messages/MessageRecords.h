#pragma once

#include "ui/views/IView.h"

namespace Game
{
// The data of SpesialMessagesModel for a notable thing that the player has got.
struct RecivedItemMessageData : Views::IDataViewController
{
    RecivedItemMessageData(std::string icon, std::string upperText, std::string bottomText)
        : Icon(std::move(icon)),
          UpperText(std::move(upperText)),
          BottomText(std::move(bottomText))
    {
    }

    std::string Icon, UpperText, BottomText;
};
} // namespace Game
