/*
 * Stores the player's name, avatar, gender and score in a single record, and picks random names
 * and avatars from configured lists. The avatar is kept as an index and turned into a sprite name
 * only when read.
 */
#include "vitals/death/PlayerProfileModel.h"

#include "core/Order.h"
#include "engine/Application.h"
#include "engine/math/Random.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerProfileModel, Order::Model)
REGISTER_TYPE_AS("PlayerProfileModel.Data", PlayerProfileModel::Data)

void PlayerProfileModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("avatarIndex", avatarIndex);
    fields("name", name);
    fields("score", score);
    fields("gender", gender);
}

void PlayerProfileModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
}

const std::string& PlayerProfileModel::PlayerAvatar() const
{
    const std::vector<std::string>& sprites = Sprites();
    // A negative index becomes a huge unsigned number, so one comparison covers both ends. With 8
    // sprites, -1 and 12 both give sprite 0. An empty list makes at() throw.
    const auto index = static_cast<std::size_t>(Index());
    return sprites.at(index < sprites.size() ? index : 0);
}

void PlayerProfileModel::SetPlayerName(std::string name)
{
    _data->WriteData([&] { _data->name = std::move(name); });
}

void PlayerProfileModel::SetPlayerScore(int score)
{
    // The new score replaces the old one even if it is lower; no best score is kept.
    _data->WriteData([&] { _data->score = score; });
}

void PlayerProfileModel::SetPlayerGender(bool isMale)
{
    _data->WriteData([&] { _data->gender = isMale; });
    // Raised after the write, so listeners read the new gender, and also when the value is the
    // same. The avatar index is left unchanged.
    OnChangeGender();
}

void PlayerProfileModel::SetIndex(int index)
{
    _data->WriteData([&] { _data->avatarIndex = index; });
}

void PlayerProfileModel::GenerateNextName()
{
    // The choice is random and takes no account of the current name, so the same one can come up
    // again.
    SetPlayerName(Application::Current().GetRandom().Element(_nicknames));
}

void PlayerProfileModel::GenerateNextAvatarIndex()
{
    SetIndex(Application::Current().GetRandom().Range(0, static_cast<int>(Sprites().size())));
}

void PlayerProfileModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_maleAvatarSprites", _maleAvatarSprites);
    fields("_femaleAvatarSprites", _femaleAvatarSprites);
    fields("_nicknames", _nicknames);
}
} // namespace Game::Models
