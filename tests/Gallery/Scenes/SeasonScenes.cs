using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the battle pass popups, and of the cutscene that introduces a new season.</summary>
internal static class SeasonScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 0.8;

    /// <summary>Time for the battle pass purchase popup to open completely, in seconds.</summary>
    private const double SecondsToPurchasePopup = 3;

    /// <summary>English and the languages most likely to break the layout, each with its suffix for entry names.</summary>
    private static readonly (string Name, LangType Language)[] languages =
        [("", LangType.En), ("-german", LangType.De), ("-russian", LangType.Ru), ("-japanese", LangType.Ja)];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. Show("season-buy", static () => BpPurchasePopup.Show(), SecondsToPurchasePopup),
        .. Show("season-buy-rest", static () =>
        {
            Pass.PurchaseBattlePass(Pass.CurrentSeason!, isPremium: false);
            BpPurchasePopup.Show();
        }, SecondsToPurchasePopup),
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
        Show("season-mood", static () =>
        {
            var mood = new CustomizeRewardData(CustomizeItemType.Emoji, (int)EmojiType.EmojiWisplingHeadshot);
            BpRewardInfoPopup.Show(mood, 25, isPremium: true, Pass.CurrentSeason!);
        }).First(),
        .. Show("season-arrow", static () =>
        {
            var arrow = new ArrowRewardData(Arrows.ArrowheadType.Fire, RarityType.Normal);
            BpRewardInfoPopup.Show(arrow, 12, isPremium: false, Pass.CurrentSeason!);
        }),
        .. Show("season-panel", static () => UiController.ChangeScreen(BottomMainUI.PageName)),
        .. Show("season-panel-taken", static () =>
        {
            var season = Pass.CurrentSeason!;
            Pass.PurchaseBattlePass(season, isPremium: false);
            season.ReceivedBasicRewards = [.. Enumerable.Range(1, 11)];
            season.ReceivedPremiumRewards = [.. Enumerable.Range(1, 11)];
            UiController.ChangeScreen(BottomMainUI.PageName);
        }),
        .. Show("season-flight", static () => Stage.Current.Find<BpMainPanel>()!.PlayExpFlight(default, 140, 10, 80), 1.3),
        .. new[] { ("1", 2f), ("2", 3.33f), ("3", 6f), ("4", 8.5f) }.SelectMany(static part => ShowFilm($"season-film-{part.Item1}", part.Item2)),
        .. Enumerable.Range(1, 12).Select(static month => ShowFilm($"season-film-month-{month}", 8.5f, month).First()),
        .. Show("season-tokens-left", static () => UiController.ChangeScreen(TournamentScreenUI.PageName)),
    ];

    private static BattlePassProfile Pass => BattlePassProfile.Profile;

    /// <summary>Creates gallery entries that show a battle pass popup or page, one for each of the <see cref="languages"/>.</summary>
    /// <param name="name">Name of the English entry. The others add a suffix, such as "-german".</param>
    /// <param name="show">Opens the popup or page.</param>
    /// <param name="seconds">Time between calling <paramref name="show"/> and taking the screenshot, in seconds.</param>
    private static IEnumerable<Entry> Show(string name, Action show, double seconds = SecondsToOpen) =>
        languages.Select(language => new Entry($"{name}{language.Name}", () => MenuScenes.Start(language.Language), SecondsToHomePage, stage =>
        {
            BeginSeason();
            show();
            stage.Run(seconds);
        }));

    /// <summary>Creates gallery entries that show the cutscene for a new season, one for each of the <see cref="languages"/>.</summary>
    /// <param name="name">Name of the English entry. The others add a suffix, such as "-german".</param>
    /// <param name="seconds">Time between the start of the cutscene and the screenshot, in seconds.</param>
    /// <param name="month">Month of the season, from 1 to 12.</param>
    private static IEnumerable<Entry> ShowFilm(string name, float seconds, int month = 5) =>
        languages.Select(language => new Entry($"{name}{language.Name}", () => MenuScenes.Start(language.Language), SecondsToHomePage, stage =>
        {
            FixedDate.Set(stage, new(2027, month, 19, 12, 0, 0));
            BattlePassManager.ShowPreview();
            stage.RunUntil(static () => Stage.Current.Find<SeasonFilm>() is { IsPlaying: true });
            stage.Run(seconds);
        }));

    /// <summary>Starts the current month's battle pass season, with the player already at level 11.</summary>
    public static void BeginSeason()
    {
        Pass.CurrentSeason = new() { StartTimeID = new(TimeManager.Now.Year, TimeManager.Now.Month, 1), Level = 11, Experience = 46 };
        Pass.TokensAmount = 7;
        Pass.TokenResetTime = TimeManager.UtcNow.AddMinutes(-18);
        Pass.PurchasesTokenResetTime = TimeManager.UtcNow.AddHours(-3.4);
    }

    private static IRewardItem RewardAt(int level) => BattlePassManager.CurrentSeasonSettings!.GetReward(level - 1).PremiumReward.ToRewardData()!;

    private static void ShowReward(int level) => BpRewardInfoPopup.Show(RewardAt(level), level, isPremium: true, Pass.CurrentSeason!);
}
