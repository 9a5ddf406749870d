#include "account/server_list.h"

#include "core/assets.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/scene/list_view.h"
#include "engine/scene/widgets.h"
#include "engine/settings.h"
#include "phone/web.h"
#include "player/client.h"
#include "player/link/account_origins.h"
#include "player/link/connection.h"
#include "runtime/edition.h"
#include "runtime/names.h"
#include "runtime/text/texts.h"
#include "runtime/ui/layouts.h"
#include "runtime/ui/popup.h"

#include <nlohmann/json.hpp>

#include <cstdlib>
#include <vector>

namespace
{
constexpr std::size_t players_server = 1; // by its number; makers have one of their own
constexpr std::size_t makers_server = 3;
constexpr int remembered = 4;

struct AccountServer
{
	std::string name, host;
	std::int64_t port = 0;
};

AccountServer own_server = {home_server, "", 0};
Popup panel;

const std::vector<AccountServer>& servers()
{
	static const std::vector<AccountServer> list = []
	{
		std::vector<AccountServer> result;
		const auto file = readFile(assetFile("account_servers.json"));
		const nlohmann::json rows = nlohmann::json::parse(file.value_or(""), nullptr, false);
		if (!rows.is_array())
			force_print("the list of account servers cannot be read");
		else
			for (const nlohmann::json& row : rows)
				result.push_back({row.contains("text") ? text(row["text"]) : row.value("name", ""),
					row.value("host", ""), row.value("port", 0)});
		return result;
	}();
	return list;
}

std::string addressOf(const AccountServer& server)
{
	return server.host + ":" + std::to_string(server.port);
}

const AccountServer* serverWithNumber(std::size_t number)
{
	return number >= 1 && number <= servers().size() ? &servers()[number - 1] : nullptr;
}

std::string rememberedKey(int slot)
{
	return "serverID" + std::to_string(slot);
}

std::size_t rememberedServer(int slot)
{
	return std::strtoul(settingText(rememberedKey(slot)).c_str(), nullptr, 10);
}

void remember(std::size_t number)
{
	int place = remembered; // the one that drops out
	for (int slot = remembered; slot >= 1; --slot)
		if (rememberedServer(slot) == number)
			place = slot;
	for (int slot = place; slot > 1; --slot)
		setSetting(rememberedKey(slot), settingText(rememberedKey(slot - 1)));
	setSetting(rememberedKey(1), std::to_string(number));
}

void closePanel()
{
	panel.close();
}

void chooseServer(std::size_t number)
{
	const AccountServer* server = serverWithNumber(number);
	if (!server)
		return;
	setSetting("ServerName", server->name);
	setSetting("ServerIp", server->host);
	setSetting("ServerPort", std::to_string(server->port));
	remember(number);
	saveSettings();
	DefaultServerInf();
	closePanel();
}

NodePtr entry(std::size_t shown_number, std::size_t number)
{
	const NodePtr node = getLayoutNode("Login_06");
	setText(*node, "name", std::to_string(shown_number) + text(1221) + serverWithNumber(number)->name);
	if (auto* button = node->member<Button>("choose"))
		button->tag = static_cast<int>(number);
	return node;
}

void openPanel()
{
	if (panel)
		return;
	panel.open("Login_03");
	for (int slot = 1; slot <= remembered; ++slot)
		if (Node* place = panel->member("recent" + std::to_string(slot));
			place && serverWithNumber(rememberedServer(slot)))
			place->addChild(entry(static_cast<std::size_t>(slot), rememberedServer(slot)));
	for (std::size_t number = 1; number <= servers().size(); ++number)
		if (Node* place = panel->member("server" + std::to_string(number)))
			place->addChild(entry(number, number));
}
}

void setOwnServer(const std::string& host, std::int64_t port)
{
	own_server = {home_server, host, port};
	setHomeServer(host, port);
	setPresentServer(own_server.name);
}

void setFriendsServer(const std::string& host, std::int64_t port)
{
	own_server = {addressOf({"", host, port}), host, port};
	setHomeServer(host, port);
	setPresentServer(own_server.name);
}

void DefaultServerInf()
{
	g_client.DisconnectServer();
	AccountServer chosen{
		settingText("ServerName"), settingText("ServerIp"), std::atoll(settingText("ServerPort").c_str())};
	if (const AccountServer* usual = serverWithNumber(DebugMode ? makers_server : players_server);
		chosen.name.empty() && usual)
		chosen = *usual;
	const AccountServer& asked = chosen.host.empty() ? own_server : chosen;
	SetAccountAddr(asked.host, asked.port);
	setPresentServer(chosen.host.empty() ? own_server.name : addressOf(chosen));
}

void loadServerList()
{
	panel = {};
	declareVar("menuhomepageSelector01_001", openPanel);
	declareVar("menuhomepageSelector01_10", closePanel);
	declareVar("menuhomepageSelector01_11",
		[](int tag, Button*) { chooseServer(static_cast<std::size_t>(std::max(tag, 0))); });
}
