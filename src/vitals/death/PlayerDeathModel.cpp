/*
 * Holds the count of deaths, the time of immunity left and the latest harm, and announces
 * revivals. The immunity does not run by itself: BeginImunitet sets the time, and a caller must
 * keep passing the elapsed seconds to ImmunitetProcess until OnEndImunitet is raised.
 */
#include "vitals/death/PlayerDeathModel.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/text/Format.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerDeathModel, Order::Model)
REGISTER_TYPE_AS("PlayerDeathModel.Data", PlayerDeathModel::Data)
REGISTER_TYPE_AS("PlayerDeathModel.DeathData", PlayerDeathModel::DeathData)

void PlayerDeathModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ImunitetRemaining", ImunitetRemaining);
}

void PlayerDeathModel::DeathData::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("DeathCount", DeathCount);
}

void PlayerDeathModel::Describe(Fields& fields)
{
    fields("_data", _data);
    fields("_deathData", _deathData);
    fields("ImunitetDuration", _imunitetDuration);
}

void PlayerDeathModel::OnEnable()
{
    Core::Storage::LoadRecord(_data);
    Core::Storage::LoadRecord(_deathData);
}

std::string PlayerDeathModel::CauseOfDeath() const
{
    const auto texts = Core::Model<LocalizationModel>();
    // The latest harm is not among the described fields, so after a restart of the game it is None
    // and the text is empty.
    return _latestHarm == LocalizationKeyID::None
               ? ""
               : Text::Format(texts->GetString(LocalizationKeyID::Death_By), texts->GetString(_latestHarm));
}

void PlayerDeathModel::Revival()
{
    OnPreRevival();
    OnRevival();
}

void PlayerDeathModel::PrelimRevival()
{
    OnPreRevival();
    OnRevivalPrelim();
}

void PlayerDeathModel::BeginImunitet()
{
    // The time is written before the event, because listeners ask IsImmunable. A second call
    // starts the full duration again and does not add to it.
    _data->WriteData([this] { _data->ImunitetRemaining = _imunitetDuration; });
    OnBeginImunitet();
}

void PlayerDeathModel::ImmunitetProcess(float deltaTime)
{
    const float remaining = ImmunitetRemaining() - deltaTime;
    // With 0.01 left and a step of 0.016, remaining is -0.006, so 0 is stored and the end is
    // announced. If remaining is exactly 0, the event waits for the next step.
    _data->WriteData([&] { _data->ImunitetRemaining = std::max(remaining, 0.0f); });
    if (remaining < 0)
        OnEndImunitet();
}

void PlayerDeathModel::UpdateDeathCounter()
{
    _deathData->WriteData([this] { ++_deathData->DeathCount; });
}
} // namespace Game::Models
