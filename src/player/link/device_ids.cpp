#include "player/link/device_ids.h"

#include "core/pack.h"
#include "phone/data_folder.h"
#include "phone/phone.h"
#include "phone/storage.h"
#include "player/client.h"

namespace
{
constexpr std::size_t id_length = 36;
constexpr const char* BindUUIDFILE = "BindUUIDFILE";

DeviceIdChange change;

std::optional<std::string> validId(const std::optional<Value>& value)
{
	if (!value || value->text().size() != id_length)
		return std::nullopt;
	return value->text();
}
}

std::string GetDeviceID3WithFile()
{
	const std::string id = GetDeviceID();
	const LocalFile file = LocalReadData(UUID2FILE);
	if (file.ok && file.bytes.empty())
	{
		Pack_WriteData(UUID2FILE, id);
		return id;
	}
	// The file keeps the first id for ever, so a device whose id has changed differs at every start.
	const std::string first = autoUnpack(file.bytes).value_or(Value()).text();
	if (first != id && !change.changed)
		change = {true, first, id};
	return id;
}

std::string GetDeviceID2WithFile()
{
	const std::string id = GetDeviceID3WithFile();
	return GetBindUUIDWithFile().value_or(id);
}

std::string GetAnalyticsAccountDeviceID()
{
	constexpr std::int64_t NewUUIDTotalAccount = 17700; // later accounts go by the bound id, if there is one
	const std::int64_t account = g_client.getAccountId();
	return account == -1 || account > NewUUIDTotalAccount ? GetDeviceID2WithFile() : GetDeviceID();
}

const DeviceIdChange& GetUUIDErrorInfo()
{
	return change;
}

std::optional<std::string> SetBindUUIDWithFile(const std::string& id)
{
	if (id.size() != id_length)
		return std::nullopt;
	const std::optional<std::string> before = GetBindUUIDWithFile();
	Pack_WriteData(BindUUIDFILE, id);
	return before;
}

std::optional<std::string> GetBindUUIDWithFile()
{
	return validId(Pack_ReadData(BindUUIDFILE));
}

void forgetBoundId()
{
	removeLocalFile(BindUUIDFILE);
}

void forgetDeviceIdChange()
{
	change = {};
}
