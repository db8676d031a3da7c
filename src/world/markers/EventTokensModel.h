/*
 * Holds the keys, icons and object ids for the markers of tombs and of the shelter. Other code can
 * only read them; the values below are defaults for the fields that Describe names.
 * EventTokensController takes the tomb's key and id from here.
 */
#pragma once

#include "base/shelter/ShelterModel.h"
#include "core/ids/ResourceIDs.h"
#include "core/ids/WorldObjectID.h"

namespace Game::Models
{
// The markers that events show, and the objects they stand over.
class EventTokensModel : public Component
{
public:
    const std::string& TombPrefix() const { return _tombPrefix; }
    const std::string& ShelterPrefix() const { return _shelterPrefix; }
    SpriteID TombIconId() const { return _tombIconId; }
    SpriteID ShelterIconId() const { return _shelterIconId; }
    WorldObjectID TombId() const { return _tombId; }
    ShelterModelID ShelterId() const { return _shelterId; }
    void Describe(Fields& fields) override;

private:
    // The key by which the marker is shown, moved and hidden, so no other marker may share it.
    std::string _tombPrefix = "Tomb";
    std::string _shelterPrefix = "Shelter";
    SpriteID _tombIconId = SpriteID::TokenX;
    SpriteID _shelterIconId = SpriteID::TokenShelter;
    WorldObjectID _tombId = WorldObjectID::Tomb;
    ShelterModelID _shelterId = ShelterModelID::Ship;
};
} // namespace Game::Models
