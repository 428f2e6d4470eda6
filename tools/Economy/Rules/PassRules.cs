namespace Kelthorn.Tools.Economy.Rules;

/// <summary>The pass of each season.</summary>
internal static class PassRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        static DateTime Date(Node day) => new(day["year"].Int, day["month"].Int, day["day"].Int);

        Node[] seasons = [.. files.Settings("BattlePass/BpMainSettings")["_bpSettings"].Texts.Select(files.Settings)];
        DateTime again = Date(seasons[0]["_startBattlePassTime"]).AddYears(1);
        foreach (var (season, next) in seasons.Zip(seasons.Skip(1).Select(s => Date(s["_startBattlePassTime"])).Append(again)))
            yield return season.Keeps("ends when the next season starts, also from year to year", Date(season["_endBattlePassTime"]) == next);
        foreach (Rule rule in seasons.SelectMany(season => OfSeason(files, season))) yield return rule;
    }

    private static IEnumerable<Rule> OfSeason(GameFiles files, Node season)
    {
        Node[] levels = season["_rewardMap"].List;
        int[] exp = season["_levelExp"].Ints;
        yield return season.Keeps("experience for each level",
            exp.Length == levels.Length + 1 && exp.Append(season["_finalLevelExp"].Int).All(e => e > 0));
        yield return season.Keeps("is sold for gems", !season["_isIAPPurchase"].Bool && season["_skipLevelPrices"].Ints.Length > 0);
        float token = season["_priceToken"].Float / (season["_numberTokensReceive"].Int * files.Settings("Meta/ArenaRewards/1")["_battlePassExpReward"].Int);
        yield return season.Keeps("tokens, with which one still has to win, cost less than the levels that they end", season["_skipLevelPrices"].Ints.Zip(exp).All(l => token < (float)l.First / l.Second));
        yield return season.Keeps("the great pass is dearer", season["_purchasePremiumGemPrice"].Int > season["_purchaseGemPrice"].Int);
        yield return season.Keeps("coins grow with the arena", season["_coinsMultiplyForArena"].Ints.Length > 0);

        Node[] rewards =
        [
            .. levels.SelectMany(l => new[] { l["BasicReward"], l["PremiumReward"] }),
            .. season["_bonusPremiumRewards"].List,
            season["_finalReward"],
        ];
        yield return season.Keeps("all rewards exist", rewards.All(r => Exists(files, r)));
    }

    private static bool Exists(GameFiles files, Node reward)
    {
        int thing = reward["_itemType"].Int, amount = reward["_itemSubType"].Int;
        return reward["RewardType"].Enum<RewardType>() switch
        {
            RewardType.Resource => Enum.IsDefined((ResourceType)thing) && amount > 0,
            RewardType.Gift => files.HasSettings($"Meta/Gifts/{(GiftType)thing}"),
            RewardType.Chest => files.HasSettings($"Meta/Chests/{(ChestType)thing}"),
            _ => Item.All.Any(i => (int)i.Kind == thing && i.Number == amount),
        };
    }
}
