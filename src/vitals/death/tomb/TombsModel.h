#pragma once

#include "vitals/death/tomb/TombModel.h"

namespace Game::Models
{
// Asks for a tomb with copies of the items that the player carries.
class TombsModel : public Component
{
public:
    NAMED_ENUM_IN_CLASS(CreationType, Default, RespawnPoint) // where the player is, or where travellers arrive

    // None if no controller makes tombs.
    Ref<TombModel> CreateTomb() const { return OnCreateTomb().value_or(nullptr); }
    Hook<Ref<TombModel>()> OnCreateTomb;

    enum CreationType Creation() const { return _creation; }
    void SetTombCreationType(enum CreationType type) { _creation = type; }
    int TokenConfigId() const { return _tokenConfigId; } // the look of the marker over a tomb

    void Describe(Fields& fields) override { fields("_tokenConfigId", _tokenConfigId); }

private:
    int _tokenConfigId = 0;
    enum CreationType _creation = CreationType::Default;
};
} // namespace Game::Models
