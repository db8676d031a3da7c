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
    std::string Thing;            // what a refusal is about; then this is the title, and the texts stand below it
    std::function<bool()> IsOver; // whether the player has done what it asks for; none if it asks for nothing
};
} // namespace Game
