/*
 * Builds an index file that lists twelve season files, and the season files themselves. All
 * creates the first day of each month and sends it through Path for the name and Season for the
 * contents. Index and files use the same Path method, so their names always agree. Season draws
 * rewards, prices and items from the shared balance classes, using the month number to choose what
 * varies.
 */
using System.Globalization;

namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the battle pass settings, with one season for each month. The seasons repeat every year.</summary>
internal static class PassFiles
{
    /// <summary>Year used for the season dates in the settings. The game repeats the seasons every year.</summary>
    private const int FirstYear = 2026;

    /// <summary>Names of the header designs on the battle pass page, one per month. Consecutive months have different designs.</summary>
    private static readonly string[] headers =
        ["Ice", "Castle", "Swamp", "Training", "Jungle", "Castle", "Swamp", "Volcano", "Jungle", "Training", "Camp", "Castle"];

    public static IEnumerable<(string, object)> All()
    {
        // Each date must be the first of its month, since a season ends one month after its start.
        // December runs from 1 December 2026 to 1 January 2027, leaving no gap between seasons.
        DateTime[] months = [.. Enumerable.Range(1, 12).Select(static month => new DateTime(FirstYear, month, 1))];
        return
        [
            ("BattlePass/BpMainSettings", new { _bpSettings = months.Select(Path) }),
            .. months.Select(m => (Path(m), Season(m))),
        ];
    }

    /// <summary>
    /// Pads the month to two digits, so March becomes "03". The invariant culture keeps the
    /// machine's regional calendar from changing the file names.
    /// </summary>
    private static string Path(DateTime month) => $"BattlePass/Seasons/{month.ToString("MM", CultureInfo.InvariantCulture)}";

    /// <summary>
    /// Lists that start their range at 0 repeat the value of level or arena 1 at index 0, so that
    /// the index equals the level or arena number. The reward map starts at 1 instead, so its index
    /// 0 holds level 1.
    /// </summary>
    private static object Season(DateTime month) => new
    {
        _startBattlePassTime = Date(month),
        _endBattlePassTime = Date(month.AddMonths(1)),
        _levelExp = Enumerable.Range(0, BattlePass.LevelCount + 1).Select(l => BattlePass.Exp(Math.Max(1, l))),
        _finalLevelExp = BattlePass.FinalExp,
        _rewardMap = Enumerable.Range(1, BattlePass.LevelCount)
            .Select(l => BattlePass.Reward(l, month.Month))
            .Select(r => new { r.BasicReward, r.PremiumReward }),
        _bonusPremiumRewards = BattlePass.PremiumBonus(month.Month),
        _finalReward = BattlePass.FinalReward,
        _extraRewardSettings = new { _rewardRates = Adverts.PassPercentages },
        _customizationSets = new[]
        {
            new
            {
                // The month is not padded here, unlike in the path: March gives "lbl_season_3".
                LocalizationKey = $"lbl_season_{month.Month}",
                CustomizationItems = Seasons.GetLevelItems(month.Month).Concat(Seasons.GetPremiumItems(month.Month)).Select(RewardDataSerialized.ItemReward),
            },
        },
        _headerPanel = $"BattlePass/Header{headers[month.Month - 1]}",
        _purchaseVisualObject = "BattlePass/Purchase",
        _isIAPPurchase = false,
        _baseLots = Array.Empty<int>(),
        _premiumLots = Array.Empty<int>(),
        _upgradeLots = Array.Empty<int>(),
        _purchaseGemPrice = BattlePass.Price,
        _purchasePremiumGemPrice = BattlePass.PremiumPrice,
        _skipLevelsPremium = BattlePass.PremiumLevels,
        _skipLevelPrices = Enumerable.Range(0, BattlePass.LevelCount + 1).Select(l => BattlePass.SkipPrice(Math.Max(1, l))),
        _limitTokenBP = BattlePass.MaxTokens,
        _numberTokensReceive = BattlePass.TokensPerPurchase,
        _priceToken = BattlePass.TokenPrice,
        _limitPurchasesTokens = 2,
        _tokenRecoveryTime = new { Days = 0, Hours = BattlePass.HoursPerToken, Minutes = 0, Second = 0 },
        _resetTimePurchasesTokens = new { Days = 1, Hours = 0, Minutes = 0, Second = 0 },
        _coinsMultiplyForArena = Enumerable.Range(0, Arena.Count + 1).Select(a => BattlePass.CoinMultiplier(Math.Max(1, a))),
        _videoClipName = 1,
    };

    private static object Date(DateTime day) => new { year = day.Year, month = day.Month, day = day.Day, hour = 0, minute = 0 };
}
