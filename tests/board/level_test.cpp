#include "board/level.h"
#include "board/obstacles/flower.h"

#include <gtest/gtest.h>

#include <functional>
#include <nlohmann/json.hpp>

namespace
{
nlohmann::json plainLevel()
{
	return nlohmann::json::parse(R"({
		"gateStep": 20,
		"passCondition": {"5": [{"icon": "Demand_1.png", "num": 12, "type": 1}]},
		"starCondition": [100, 200, 300],
		"eliminatElements": {"randomNum": 5, "Inevitable": [1], "NotInevitable": []},
		"pBuffData": {"44": [46, 46], "55": [{"type": 57, "step": 3}]}
	})");
}
}

TEST(Level, ReadsCellsMatricesAndSharesAsTheyStandInTheFile)
{
	nlohmann::json file = plainLevel();
	file["pveOninitMatrix"] = nlohmann::json::array();
	for (int line = 1; line <= 8; ++line)
		file["pveOninitMatrix"].push_back(std::vector<int>(8, line));
	file["eliminatElements"]["InevitableRate"] = {{"pTYPE_PhyAttack", 0.3}, {"unknown", 0.5}};

	const MapRecord level = readLevel(file.dump(), 1001);
	EXPECT_EQ(level.pBuffData.at(44).size(), 2u);
	EXPECT_EQ(level.pBuffData.at(55)[0].info.of<Flower>().step, 3);
	EXPECT_EQ((*level.pveOninitMatrix)(8, 1), 1) << "the first line is the top row";
	EXPECT_EQ(level.eliminatElements.InevitableRate, (std::map<int, int>{{1, 3}}));
}

TEST(Level, RefusesWhatCannotBePlayedAndSaysWhere)
{
	struct Case
	{
		const char* field;
		std::function<void(nlohmann::json&)> spoil;
	};
	const Case cases[] = {
		{"starCondition", [](auto& level) { level["starCondition"] = {100, 100, 300}; }},
		{"passCondition", [](auto& level) { level["passCondition"]["3"] = level["passCondition"]["5"]; }},
		{"passCondition",
			[](auto& level) { level["passCondition"]["5"][0]["type"] = 2; }}, // not dealt in every game
		{"passCondition", [](auto& level) { level["passCondition"]["5"][0]["type"] = 41; }},
		{"passCondition",
			[](auto& level) { level["passCondition"] = {{"3", {{{"num", 1}, {"type", 69}}}}}; }},
		{"eliminatElements.randomNum",
			[](auto& level) { level["eliminatElements"]["NotInevitable"] = {2, 3}; }},
		{"pBuffData.19", [](auto& level) { level["pBuffData"]["19"] = {46}; }},
		{"pBuffData.44[1]", [](auto& level) { level["pBuffData"]["44"] = {99}; }},
		{"pBuffData.55[1].step", [](auto& level) { level["pBuffData"]["55"][0]["step"] = "3"; }},
		{"pBuffData.55[1]", [](auto& level) { level["pBuffData"]["55"] = {57}; }},
		{"pBuffData.44[1].pKey", [](auto& level)
			{ level["pBuffData"]["44"][0] = {{"type", 70}, {"subType", 2}, {"pKey", 4000}}; }},
		{"randomStorm.step",
			[](auto& level) { level["randomStorm"] = {{"type", 41}, {"step", 0}, {"count", 1}}; }},
		{"passCondition: nothing counts", [](auto& level) { level["passCondition"]["5"][0]["type"] = 32; }},
		{"passCondition: beside",
			[](auto& level) { level["passCondition"]["5"][1] = {{"type", 35}, {"num", 1}}; }},
		{"gateStep", [](auto& level) { level.erase("gateStep"); }},
	};
	for (const Case& spoiled : cases)
	{
		nlohmann::json file = plainLevel();
		spoiled.spoil(file);
		try
		{
			readLevel(file.dump(), 1001);
			ADD_FAILURE() << "took a bad " << spoiled.field;
		}
		catch (const LevelError& error)
		{
			EXPECT_EQ(std::string(error.what()).rfind(spoiled.field, 0), 0u) << error.what();
		}
	}
}
