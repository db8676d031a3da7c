#include "services/analytics/AnaliticsUserIDModel.h"

#include "core/Order.h"
#include "engine/device/Device.h"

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
    Device::Current().OpenLink("mailto:" + email + "?subject=" + FormatText("User ID") + "&body=" + FormatText(ID()));
}

std::string AnaliticsUserIDModel::FormatText(std::string_view text)
{
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text)
    {
        const auto byte = static_cast<unsigned char>(letter);
        if ((byte < 0x80 && std::isalnum(byte)) || std::string_view("-_.~").find(letter) != std::string_view::npos)
            escaped += letter;
        else
            escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
    return escaped;
}

void AnaliticsUserIDModel::Describe(Fields& fields)
{
    fields("data", data);
    fields("email", email);
}
} // namespace Game::Models
