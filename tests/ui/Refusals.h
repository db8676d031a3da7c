#pragma once

#include "core/ModelsSystem.h"
#include "ui/messages/SpesialMessagesModel.h"

// Reads the cards that tell the player why something doesn't work.
class RefusalReader : public Object
{
public:
    RefusalReader() { Core::Model<Game::Models::SpesialMessagesModel>()->OnRefusal.Add(this, &RefusalReader::Read); }
    // The reason that the last one gave since this was asked, or nothing.
    std::string Last() { return std::exchange(_title, ""); }
    const std::string& Remedy() const { return _remedy; } // what the last one said would help

private:
    void Read(const std::shared_ptr<Game::RecivedItemMessageData>& card)
    {
        _title = card->UpperText;
        _remedy = card->BottomText;
    }

    std::string _title, _remedy;
};

// Reads the cards that tell the player something he hasn't asked for.
class HintReader : public Object
{
public:
    HintReader() { Core::Model<Game::Models::SpesialMessagesModel>()->OnRecivedItem.Add(this, &HintReader::Read); }
    // What they have said since this or the last one was asked for.
    std::vector<std::string> All() { return std::exchange(_texts, {}); }
    // What the last one said since then, or nothing.
    std::string Last() { return _texts.empty() ? "" : All().back(); }

private:
    void Read(const std::shared_ptr<Game::RecivedItemMessageData>& card)
    {
        _texts.push_back(card->UpperText + ": " + card->BottomText);
    }

    std::vector<std::string> _texts;
};
