namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the settings for each season's battle pass.</summary>
internal static class PassRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        static DateTime Date(Node day) => new(day["year"].Int, day["month"].Int, day["day"].Int);

        Node[] seasons = [.. files.Settings("BattlePass/BpMainSettings")["_bpSettings"].Texts.Select(files.Settings)];
        DateTime firstStartNextYear = Date(seasons[0]["_startBattlePassTime"]).AddYears(1);
        var nextStarts = seasons.Skip(1).Select(s => Date(s["_startBattlePassTime"])).Append(firstStartNextYear);
        foreach (var (season, next) in seasons.Zip(nextStarts))
        {
            yield return season.Check("ends when the next season starts, also at the end of the year", Date(season["_endBattlePassTime"]) == next);
        }
        foreach (Rule rule in seasons.SelectMany(season => OfSeason(files, season))) yield return rule;
    }

    private static IEnumerable<Rule> OfSeason(GameFiles files, Node season)
    {
        Node[] levels = season["_rewardMap"].List;
        int[] exp = season["_levelExp"].Ints;
        yield return season.Check("every level needs experience",
            exp.Length == levels.Length + 1 && exp.Append(season["_finalLevelExp"].Int).All(e => e > 0));
        yield return season.Check("is sold for gems", !season["_isIAPPurchase"].Bool && season["_skipLevelPrices"].Ints.Length > 0);

        int tokenExp = season["_numberTokensReceive"].Int * files.Settings("Meta/ArenaRewards/1")["_battlePassExpReward"].Int;
        float tokenPrice = season["_priceToken"].Float / tokenExp;
        yield return season.Check("experience is cheaper with tokens, which also take wins, than by skipping levels",
            season["_skipLevelPrices"].Ints.Zip(exp).All(l => tokenPrice < (float)l.First / l.Second));
        yield return season.Check("the great pass costs more than the normal one", season["_purchasePremiumGemPrice"].Int > season["_purchaseGemPrice"].Int);
        yield return season.Check("has coin multipliers for the arenas", season["_coinsMultiplyForArena"].Ints.Length > 0);

        Node[] rewards =
        [
            .. levels.SelectMany(l => new[] { l["BasicReward"], l["PremiumReward"] }),
            .. season["_bonusPremiumRewards"].List,
            season["_finalReward"],
        ];
        yield return season.Check("all rewards exist", rewards.All(r => Exists(files, r)));
    }

    private static bool Exists(GameFiles files, Node reward)
    {
        int type = reward["_itemType"].Int, amount = reward["_itemSubType"].Int;
        return reward["RewardType"].Enum<RewardType>() switch
        {
            RewardType.Resource => Enum.IsDefined((ResourceType)type) && amount > 0,
            RewardType.Gift => files.HasSettings($"Meta/Gifts/{(GiftType)type}"),
            RewardType.Chest => files.HasSettings($"Meta/Chests/{(ChestType)type}"),
            _ => CustomizationItem.All.Any(i => (int)i.Kind == type && i.Number == amount),
        };
    }
}
