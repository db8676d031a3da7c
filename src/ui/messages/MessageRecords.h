#pragma once

#include "ui/views/IView.h"

namespace Game
{
// What SpesialMessagesModel passes on: the player got something notable.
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
