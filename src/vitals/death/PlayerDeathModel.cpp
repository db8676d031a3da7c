#include "vitals/death/PlayerDeathModel.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/text/Format.h"
#include "engine/time/Time.h"
#include "ui/localization/LocalizationModel.h"

namespace Game::Models
{
REGISTER_TYPE(PlayerDeathModel, Order::Model)
REGISTER_TYPE_AS("PlayerDeathModel.Data", PlayerDeathModel::Data)
REGISTER_TYPE_AS("PlayerDeathModel.DeathData", PlayerDeathModel::DeathData)

static LocalizationKeyID AdviceAgainst(LocalizationKeyID danger, bool isSurprised)
{
    using enum LocalizationKeyID;
    switch (danger)
    {
    case None:
    case Death_Kraken:
        return None;
    case Death_Hunger:
        return Status_Hunger;
    case Death_Thirst:
        return Status_Thirst;
    case Death_Cold:
        return Status_Cold;
    case Death_Poison:
        return Status_Poisoning;
    case Death_Bleeding:
        return Status_Bleeding;
    case Death_Fall:
        return Death_Fall_Help;
    case Death_SkeletonPowder:
        return Death_Powder_Help;
    case Death_SkeletonArcher:
    case Death_MaskedArcher:
        return Death_Archer_Help;
    default:
        break;
    }
    if (isSurprised)
        return Death_Behind_Help;
    return danger == Death_Boar || danger == Death_Bear ? Death_Charge_Help : Death_Foe_Help;
}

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

void PlayerDeathModel::NoteHarm(LocalizationKeyID danger, float damage, bool isSurprise)
{
    constexpr double fight = 20; // seconds after which a blow belongs to another one
    const double now = Time::Now();
    std::erase_if(_harms, [&](const Harm& harm) { return now - harm.time > fight; });
    Harm harm{danger, damage, isSurprise, now};
    if (const auto found = std::ranges::find(_harms, danger, &Harm::danger); found != _harms.end())
    {
        harm.damage += found->damage;
        _harms.erase(found);
    }
    _harms.push_back(harm);
}

void PlayerDeathModel::NameKiller(LocalizationKeyID danger)
{
    if (_harms.empty())
        NoteHarm(danger, 0);
    else
        _harms.back().danger = danger;
}

const PlayerDeathModel::Harm* PlayerDeathModel::Worst() const
{
    const auto worst = std::ranges::max_element(_harms, {}, &Harm::damage);
    return worst == _harms.end() ? nullptr : &*worst;
}

std::string PlayerDeathModel::CauseOfDeath() const
{
    const auto texts = Core::Model<LocalizationModel>();
    std::string names;
    for (const Harm* const harm : {Worst(), _harms.empty() ? nullptr : &_harms.back()})
        if (harm && harm->danger != LocalizationKeyID::None)
            if (const std::string name = texts->GetString(harm->danger); name != names)
                names += (names.empty() ? "" : ", ") + name;
    return names.empty() ? "" : Text::Format(texts->GetString(LocalizationKeyID::Death_By), names);
}

std::string PlayerDeathModel::Advice() const
{
    const Harm* const worst = Worst();
    const LocalizationKeyID advice = worst ? AdviceAgainst(worst->danger, worst->isSurprise) : LocalizationKeyID::None;
    return advice == LocalizationKeyID::None ? "" : Core::Model<LocalizationModel>()->GetString(advice);
}

void PlayerDeathModel::Revival()
{
    _harms.clear();
    OnPreRevival();
    OnRevival();
}

void PlayerDeathModel::PrelimRevival()
{
    _harms.clear();
    OnPreRevival();
    OnRevivalPrelim();
}

void PlayerDeathModel::BeginImunitet()
{
    _data->WriteData([this] { _data->ImunitetRemaining = _imunitetDuration; });
    OnBeginImunitet();
}

void PlayerDeathModel::ImmunitetProcess(float deltaTime)
{
    const float remaining = ImmunitetRemaining() - deltaTime;
    _data->WriteData([&] { _data->ImunitetRemaining = std::max(remaining, 0.0f); });
    if (remaining < 0)
        OnEndImunitet();
}

void PlayerDeathModel::UpdateDeathCounter()
{
    _deathData->WriteData([this] { ++_deathData->DeathCount; });
}
} // namespace Game::Models
