#include "board/obstacles/star_war_monster.h"

StarWarSettings readStarWar(const Field& level)
{
	StarWarSettings settings;
	for (const auto& [key, entry] : level["monsterInfo"].byCell())
	{
		StarWarSettings::Monster& monster = settings.monsters[key];
		monster.type = entry["type"].between(pType_Monster_IceCube, pType_Monster_Swallow);
		for (const Field& amount : entry["attackInfo"].list())
			monster.attackInfo.push_back(amount.atLeast(1));
		if (monster.attackInfo.size() < (monster.type == pType_Monster_IceCube ? 2u : 1u))
			entry["attackInfo"].refuse("expected the number of targets, and for ice how thick it is");
		monster.blood = entry["blood"].atLeast(1);
		monster.cd = entry["cd"].atLeast(1);
	}
	const std::vector<Field> blows = level["monsterHitBlood"].list();
	if (blows.size() != settings.monsterHitBlood.size())
		level["monsterHitBlood"].refuse("expected four amounts");
	for (std::size_t blow = 0; blow < blows.size(); ++blow)
		settings.monsterHitBlood[blow] = blows[blow].atLeast(0);
	return settings;
}
