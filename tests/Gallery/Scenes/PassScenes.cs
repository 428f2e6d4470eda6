using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>
/// Gallery screenshots of the battle pass page. By default, the player has claimed most of the free rewards unlocked so far.
/// </summary>
internal static class PassScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 1.5;

    /// <summary>The player's default battle pass level in the current season.</summary>
    private const int Level = 11;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("pass"),
        Show("pass-german", language: LangType.De),
        Show("pass-russian", language: LangType.Ru),
        Show("pass-japanese", language: LangType.Ja),
        Show("pass-bought", static season => season.SetBattlePassPurchased(isPremium: true)),
        Show("pass-owned", static season => GrantItems(season.Settings!)),
        Show("pass-new", static season => (season.Level, season.Experience, season.ReceivedBasicRewards) = (1, 0, [])),
        Show("pass-no-tokens", static _ =>
        {
            BattlePassProfile.Profile.TokensAmount = 0;
            BattlePassProfile.Profile.TokenResetTime = TimeManager.UtcNow.AddMinutes(-18);
        }),
        Show("pass-end", static season => (season.Level, season.ReceivedBasicRewards) = (33, [.. Enumerable.Range(1, 30)])),
        Show("pass-past", play: static stage => Click(stage, $"Map/{Localization.Get("lbl_season_previous")}")),
        Show("pass-locked", play: static stage => Click(stage, "9/Premium")),
        Show("pass-later", play: static stage => Click(stage, "13/Basic")),
        Show("pass-taken", play: static stage => Click(stage, "10/Basic")),
        Show("pass-buying", play: static stage => Buy(stage, 0.9)),
        Show("pass-opened", play: static stage => Buy(stage, 4.2)),
        Show("pass-keys", play: static stage => BattleScenes.PressKeys(stage, KeyCode.Right, KeyCode.Down, KeyCode.Right, KeyCode.Right, KeyCode.Right)),
        .. new[] { 2, 3, 4, 5, 8, 11 }.Select(static month => Show($"pass-month-{month}", month: month)),       // one season of each colour scheme
    ];

    /// <summary>Creates a gallery entry that opens the battle pass page and then performs some actions.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="change">Changes the player's progress in the current season before the page opens.</param>
    /// <param name="language">Language of the texts.</param>
    /// <param name="month">Month of the current season, from 1 to 12.</param>
    /// <param name="play">Simulates the player's actions on the page.</param>
    private static Entry Show(
        string name,
        Action<BpSeasonProfile>? change = null,
        LangType language = LangType.En,
        int month = 1,
        Action<HeadlessStage>? play = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            FixedDate.Set(stage, new(2027, month, 19, 12, 0, 0));
            SetProgress(change);
            UiController.ChangeScreen(BattlePassScreen.PageName);
            stage.Run(SecondsToOpen);
            play?.Invoke(stage);
        });

    /// <summary>Clicks the active button whose object path ends with the given text.</summary>
    private static void Click(HeadlessStage stage, string path)
    {
        MenuScenes.Click(stage, button => button.Object.IsActive && button.Object.Path.EndsWith(path, StringComparison.Ordinal));
        stage.Run(0.5);
    }

    /// <summary>Grants all of a season's customisation items, so that the player already owns them when the page opens.</summary>
    private static void GrantItems(BpSeasonSettings season)
    {
        var items = season.CustomizationSets.SelectMany(static set => set.CustomizationItems);
        foreach (var reward in items.Select(static item => item.ToRewardData()).OfType<CustomizeRewardData>()) reward.Grant();
    }

    private static void Buy(HeadlessStage stage, double seconds)
    {
        BattlePassProfile.Profile.PurchaseBattlePass(BattlePassProfile.Profile.CurrentSeason!, isPremium: true);
        stage.Run(seconds);
    }

    /// <summary>Sets the player's progress in the current season, and leaves some rewards of the previous season unclaimed.</summary>
    /// <param name="change">Makes further changes to the current season.</param>
    private static void SetProgress(Action<BpSeasonProfile>? change)
    {
        var profile = BattlePassProfile.Profile;
        var season = profile.CurrentSeason!;
        season.Level = Level;
        season.Experience = season.Settings!.GetLevelExp(Level) * 2 / 5;
        season.ReceivedBasicRewards = [.. Enumerable.Range(1, Level - 2)];
        change?.Invoke(season);

        var previousMonth = season.StartTimeID.AddMonths(-1);
        profile.PreviousSeasons =
            [new() { StartTimeID = previousMonth, Level = 7, IsBattlePassPurchased = true, ReceivedPremiumRewards = [1, 2, 3, 4] }];
    }
}
