#pragma once

#include "persistence/DataBase.h"

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// The player's name, picture and score. A reset of the game keeps them.
class PlayerProfileModel : public Component
{
public:
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        int avatarIndex = 0; // among the pictures of the gender
        std::string name;
        int score = 0; // of the last life
        bool gender = true;
        void Describe(Fields& fields) override;
    };

    const std::string& PlayerName() const { return _data->name; }
    int PlayerScore() const { return _data->score; }
    bool PlayerGender() const { return _data->gender; } // true: male
    int Index() const { return _data->avatarIndex; }
    const std::string& PlayerAvatar() const; // its sprite; the first one if there is none with this number
    void SetPlayerName(std::string name);
    void SetPlayerScore(int score);
    void SetPlayerGender(bool isMale);
    void SetIndex(int index);
    Event<> OnChangeGender;

    void GenerateNextName();
    void GenerateNextAvatarIndex(); // call it once the gender is known

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    const std::vector<std::string>& Sprites() const
    {
        return PlayerGender() ? _maleAvatarSprites : _femaleAvatarSprites;
    }

    std::shared_ptr<Data> _data = Share<Data>();
    std::vector<std::string> _maleAvatarSprites;
    std::vector<std::string> _femaleAvatarSprites;
    std::vector<std::string> _nicknames;
};
} // namespace Game::Models
