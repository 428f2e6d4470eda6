using Kelthorn.Engine;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>The season's page of a player on level 11, who has taken most of what he can.</summary>
internal static class PassScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 1.5;

    private const int Level = 11;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("pass"), Show("pass-german", language: LangType.De), Show("pass-russian", language: LangType.Ru), Show("pass-japanese", language: LangType.Ja),
        Show("pass-bought", static season => season.SetBattlePassPurchased(isPremium: true)),
        Show("pass-owned", static season => Own(season.Settings!)),
        Show("pass-new", static season => (season.Level, season.Experience, season.ReceivedBasicRewards) = (1, 0, [])),
        Show("pass-end", static season => (season.Level, season.ReceivedBasicRewards) = (33, [.. Enumerable.Range(1, 30)])),
        Show("pass-past", then: static stage => Click(stage, $"Map/{Localization.Get("lbl_season_previous")}")),
        Show("pass-locked", then: static stage => Click(stage, "9/Premium")), Show("pass-later", then: static stage => Click(stage, "13/Basic")),
        Show("pass-taken", then: static stage => Click(stage, "10/Basic")),
        Show("pass-buying", then: static stage => Buy(stage, 0.9)), Show("pass-opened", then: static stage => Buy(stage, 4.2)),
        Show("pass-keys", then: static stage => BattleScenes.Press(stage, KeyCode.Right, KeyCode.Down, KeyCode.Right, KeyCode.Right, KeyCode.Right)),
        .. new[] { 2, 3, 4, 5, 8, 11 }.Select(static month => Show($"pass-month-{month}", month: month)),       // one of each paper
    ];

    /// <param name="month">Whose season runs.</param>
    private static Entry Show(string name, Action<BpSeasonProfile>? change = null, LangType language = LangType.En, int month = 1, Action<HeadlessStage>? then = null) => new(
        name, () => MenuScenes.Start(language), UntilFirstPage, stage =>
        {
            FixedDate.Set(stage, new(2027, month, 19, 12, 0, 0));
            Equip(change);
            UiController.ChangeScreen(BattlePassScreen.PageName);
            stage.Run(UntilOpen);
            then?.Invoke(stage);
        });

    private static void Click(HeadlessStage stage, string path)
    {
        MenuScenes.Click(stage, button => button.Object.IsActive && button.Object.Path.EndsWith(path, StringComparison.Ordinal));
        stage.Run(0.5);
    }

    /// <summary>What the season has to wear came from elsewhere.</summary>
    private static void Own(BpSeasonSettings season)
    {
        foreach (var thing in season.CustomizationSets.SelectMany(static set => set.CustomizationItems).Select(static item => item.ToRewardData()).OfType<CustomizeRewardData>()) thing.Grant();
    }

    private static void Buy(HeadlessStage stage, double seconds)
    {
        BattlePassProfile.Profile.PurchaseBattlePass(BattlePassProfile.Profile.CurrentSeason!, isPremium: true);
        stage.Run(seconds);
    }

    private static void Equip(Action<BpSeasonProfile>? change)
    {
        var profile = BattlePassProfile.Profile;
        var season = profile.CurrentSeason!;
        (season.Level, season.Experience, season.ReceivedBasicRewards) = (Level, season.Settings!.GetLevelExp(Level) * 2 / 5, [.. Enumerable.Range(1, Level - 2)]);
        change?.Invoke(season);
        profile.PreviousSeasons = [new() { StartTimeID = season.StartTimeID.AddMonths(-1), Level = 7, IsBattlePassPurchased = true, ReceivedPremiumRewards = [1, 2, 3, 4] }];
    }
}
