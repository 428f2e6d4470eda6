using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What a season's popups tell and sell, for a player on its eleventh level.</summary>
internal static class SeasonScenes
{
    private const double UntilFirstPage = 4, UntilOpen = 0.8, UntilSold = 3;

    private static readonly (string Name, LangType Language)[] languages = [("", LangType.En), ("-german", LangType.De), ("-russian", LangType.Ru), ("-japanese", LangType.Ja)];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. Show("season-buy", static () => BpPurchasePopup.Show(), UntilSold),
        .. Show("season-buy-rest", static () =>
        {
            Pass.PurchaseBattlePass(Pass.CurrentSeason!, isPremium: false);
            BpPurchasePopup.Show();
        }, UntilSold),
        .. Show("season-tokens", static () => BpTokenPurchasePopup.Show()),
        .. Show("season-tokens-none", static () =>
        {
            Pass.NumberTokenPurchases = BattlePassManager.CurrentSeasonSettings!.LimitPurchasesTokens;
            BpTokenPurchasePopup.Show();
        }),
        .. Show("season-skip", static () => BpSkipLevelPopup.Show(Pass.GetExpToNextLevel(), 12, static _ => { })),
        .. Show("season-rules", BpInfoPopup.Show),
        .. Show("season-thing", static () => ShowReward(25)),
        .. Show("season-thing-owned", static () =>
        {
            RewardAt(25).Grant();
            ShowReward(25);
        }),
        .. Show("season-arrow", static () => BpRewardInfoPopup.Show(new ArrowRewardData(Arrows.ArrowheadType.Fire, RarityType.Normal), 12, isPremium: false, Pass.CurrentSeason!)),
        .. Show("season-panel", static () => UiController.ChangeScreen(BottomMainUI.PageName)),
        .. Show("season-panel-taken", static () =>
        {
            var season = Pass.CurrentSeason!;
            Pass.PurchaseBattlePass(season, isPremium: false);
            (season.ReceivedBasicRewards, season.ReceivedPremiumRewards) = ([.. Enumerable.Range(1, 11)], [.. Enumerable.Range(1, 11)]);
            UiController.ChangeScreen(BottomMainUI.PageName);
        }),
        .. Show("season-flight", static () => Stage.Current.Find<BpMainPanel>()!.PlayExpFlight(default, 140, 10, 80), 1.3),
        .. new[] { ("1", 2f), ("2", 3.33f), ("3", 6f), ("4", 8.5f) }.SelectMany(static part => Film($"season-film-{part.Item1}", part.Item2)),
        .. Enumerable.Range(1, 12).Select(static month => Film($"season-film-month-{month}", 8.5f, month).First()),
        .. Show("season-tokens-left", static () => UiController.ChangeScreen(TournamentScreenUI.PageName)),
    ];

    private static BattlePassProfile Pass => BattlePassProfile.Profile;

    /// <summary>Each in all languages that differ in what they need.</summary>
    private static IEnumerable<Entry> Show(string name, Action show, double seconds = UntilOpen) => languages.Select(language => new Entry($"{name}{language.Name}", () => MenuScenes.Start(language.Language), UntilFirstPage, stage =>
    {
        BeginSeason();
        show();
        stage.Run(seconds);
    }));

    /// <summary>So many seconds of it.</summary>
    private static IEnumerable<Entry> Film(string name, float seconds, int month = 5) => languages.Select(language => new Entry($"{name}{language.Name}", () => MenuScenes.Start(language.Language), UntilFirstPage, stage =>
    {
        FixedDate.Set(stage, new(2027, month, 19, 12, 0, 0));
        BattlePassManager.ShowPreview();
        stage.RunUntil(static () => Stage.Current.Find<SeasonFilm>() is { IsPlaying: true });
        stage.Run(seconds);
    }));

    /// <summary>The one of this month, some way in.</summary>
    public static void BeginSeason()
    {
        var season = new BpSeasonProfile { StartTimeID = new(TimeManager.Now.Year, TimeManager.Now.Month, 1), Level = 11, Experience = 46 };
        (Pass.CurrentSeason, Pass.TokensAmount, Pass.TokenResetTime, Pass.PurchasesTokenResetTime) = (season, 7, TimeManager.UtcNow.AddMinutes(-18), TimeManager.UtcNow.AddHours(-3.4));
    }

    private static IRewardItem RewardAt(int level) => BattlePassManager.CurrentSeasonSettings!.GetReward(level - 1).PremiumReward.ToRewardData()!;

    private static void ShowReward(int level) => BpRewardInfoPopup.Show(RewardAt(level), level, isPremium: true, Pass.CurrentSeason!);
}
