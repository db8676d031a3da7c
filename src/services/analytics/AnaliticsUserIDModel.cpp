/*
 * Keeps the player's id in a data record and hands it to the device, either as clipboard text or
 * inside a mail link.
 */
#include "services/analytics/AnaliticsUserIDModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/text/Format.h"

namespace Game::Models
{
REGISTER_TYPE(AnaliticsUserIDModel, Order::Model)
REGISTER_TYPE_AS("AnaliticsUserIDModel.Data", AnaliticsUserIDModel::Data)

void AnaliticsUserIDModel::Data::SetID(const std::string& id)
{
    ID = id;
    ChangeData();
}

void AnaliticsUserIDModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("ID", ID);
}

void AnaliticsUserIDModel::CopyIDToClipboard() const
{
    Device::Current().SetClipboard(ID());
}

void AnaliticsUserIDModel::SendDataWithEmail() const
{
    // Subject and body are escaped because a space or "&" in them would break the link; the
    // address goes in as it is.
    Device::Current().OpenLink("mailto:" + email + "?subject=" + FormatText("User ID") + "&body=" + FormatText(ID()));
}

std::string AnaliticsUserIDModel::FormatText(std::string_view text)
{
    return Text::EscapeForLink(text);
}

void AnaliticsUserIDModel::Describe(Fields& fields)
{
    fields("data", data);
    fields("email", email);
}
} // namespace Game::Models
