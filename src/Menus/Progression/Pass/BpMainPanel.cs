using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// Battle pass panel on the home page. Shows the player's season level, the tokens needed to earn season experience in battles, and either
/// the claimable rewards or the next reward. Clicking the panel opens the battle pass page.
/// </summary>
public sealed class BpMainPanel : UIScript
{
    /// <summary>Height of the panel's visible part, and of the part hidden behind the button below, in canvas units.</summary>
    public const float VisibleHeight = 88, HiddenHeight = 52;

    private const float StarSize = 76;
    private const float NameLeft = 102;
    private const float PrizeSize = 72;
    private const float PrizeRight = 12;
    private const float PrizeTop = 8;
    private const float TokensWidth = 72;
    private const float BarTop = 54;
    private const float BarHeight = 18;
    private const float Gap = 12;

    /// <summary>Time before the panel switches to the next claimable reward, in seconds.</summary>
    private const float RewardInterval = 1;

    private const float FlightSeconds = 1;
    private const float FlightIconSize = 86;
    private const int FlightIconCount = 12;

    /// <summary>Time from the start of the experience icons' flight until the bar begins to fill, in seconds.</summary>
    private const float BarDelay = 2;

    private readonly Parts parts;

    /// <summary>The displayed reward, and whether the player can claim it now.</summary>
    private (ShownPrize Prize, bool IsReady) shownReward = (new("", Prize.Coins(1)), false);
    private bool hasPass;

    private BpMainPanel(Parts parts)
    {
        this.parts = parts;
        parts.Button.Clicked += OnButton_Click;
    }

    public static BpMainPanel Build(PageMaker make, RectTransform parent)
    {
        BpMainPanel? panel = null;
        var button = new Button();
        var world = make.World;
        var card = make.Paper.Paint(parent, "Season", () => button.State, static (p, s, state) =>
        {
            float tone = state switch { ControlState.Hover => 5.5f, ControlState.Pressed => 6.3f, _ => 6 };
            CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), p.World.Tone(7.7f), Style.StripHeight, p.World.Tone(tone));
        }, "season panel", overhang: 30);
        card.IsPointerTarget = true;
        card.Object.Add(button);
        card.Object.Add<ClickSound>();

        var star = make.Paper.Icon(card.Rect, Icon.Star).Rect.Place(50 - StarSize / 2, 42 - StarSize / 2, StarSize, StarSize);
        star.Pivot = new(0.5f);
        star.AnchoredPosition += new Vector2(StarSize, -StarSize) / 2;
        var level = make.Paper.Text(star, "", 25, align: SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Stretch(left: 16, right: 16, top: 8);
        var name = make.Text(card.Rect, "lbl_season_1", 23, world.Tone(0));
        Spread(name.Rect, 12, 36, PrizeSize + PrizeRight + Gap);
        var bar = make.Paper.Bar(card.Rect);
        Spread((RectTransform)bar.Rect.Parent!, BarTop, BarHeight, PrizeSize + PrizeRight + Gap + TokensWidth);
        var tokens = make.Paper.IconLabel(card.Rect, Icon.Token, "", 23, world.Tone(0));
        var count = (RectTransform)tokens.Rect.Parent!;
        count.Pivot = new(1, 0.5f);
        count.Anchor(1, 1).AnchoredPosition = new(-PrizeSize - PrizeRight - Gap, -BarTop - BarHeight / 2);
        var prize = make.Paper.Paint(
            card.Rect,
            "Reward",
            () => (panel!.shownReward.Prize, panel.shownReward.IsReady, panel.hasPass),
            DrawPrize,
            "season reward",
            overhang: 4);
        prize.Rect.Pivot = Vector2.One;
        prize.Rect.Anchor(1, 1).AnchoredPosition = new(-PrizeRight, -PrizeTop);
        prize.Rect.SizeDelta = new(PrizeSize);
        var experience = card.Object.Add(new BpExpProgressBar(new(star, level.Object, level, bar.Object.Add<UIProgressWidth>())));
        return panel = card.Object.Add(new BpMainPanel(new(button, name, experience, tokens)));

        static void Spread(RectTransform rect, float top, float height, float right)
        {
            (rect.AnchorMin, rect.AnchorMax) = (new(0, 1), Vector2.One);
            (rect.OffsetMin, rect.OffsetMax) = (new(NameLeft, -top - height), new(-right, -top));
        }
    }

    /// <summary>
    /// Ends all animations and shows the player's current progress and rewards. Between seasons, or while the panel is inactive, only ends
    /// the animations.
    /// </summary>
    public void Refresh()
    {
        StopAllRoutines();
        if (!Object.IsActive) return;
        if (BattlePassManager.CurrentSeasonSettings is not { } settings) return;
        if (BattlePassManager.CurrentSeasonProfile is not { } season) return;

        parts.Experience.Init(showFinalRewardIcon: false);
        LocalizationItem.Set(parts.Name, settings.NameKey);
        RefreshTokens();
        hasPass = season.IsBattlePassPurchased;

        RewardDataSerialized[] ready = [.. FindClaimable(season, settings)];
        if (ready.Length == 0) ShowReward(FindNextReward(season, settings), isReady: false);
        else StartRoutine(CycleRewards(ready));
    }

    /// <summary>
    /// Shows the season level from before the most recent battle, and the experience within that level. Call <see cref="PlayExpFlight"/>
    /// afterwards to add the experience gained.
    /// </summary>
    public void ShowPreviousProgress(int level, int experience) => parts.Experience.Setup(experience, level);

    /// <summary>Plays an animation of experience icons flying to the panel after a battle, then fills the bar.</summary>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="expValue">Experience gained.</param>
    /// <param name="startLevel">Season level before the battle.</param>
    /// <param name="startExp">Experience within that level before the battle.</param>
    public void PlayExpFlight(Vector3 from, int expValue, int startLevel, int startExp)
    {
        ShowPreviousProgress(startLevel, startExp);
        StartRoutine(Fly());

        IEnumerator Fly()
        {
            SoundManager.PlaySound("ExpIncrease");
            UIPooldObjects.I.FlyResources(
                Sprites.Get("Flying/Experience"), FlightIconCount, expValue,
                from, parts.Experience.FlightTarget,
                FlightSeconds, new(FlightIconSize));
            yield return Wait.Seconds(BarDelay);
            parts.Experience.PlayFrom(startLevel, startExp, 0);
        }
    }

    protected override void OnEnabled()
    {
        BattlePassProfile.TokenUpdate += RefreshTokens;
        UIPooldObjects.FlightsCancelled += Refresh;
        Refresh();
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.TokenUpdate -= RefreshTokens;
        UIPooldObjects.FlightsCancelled -= Refresh;
    }

    /// <summary>
    /// Returns the rewards that the player can claim, in display order: premium pass bonuses, rewards of each level, and the final reward.
    /// </summary>
    private static IEnumerable<RewardDataSerialized> FindClaimable(BpSeasonProfile season, BpSeasonSettings settings)
    {
        int bonuses = settings.BonusPremiumRewards.Count;
        for (int i = 0; i < bonuses; i++)
        {
            if (season.GetPremiumRewardState(i - bonuses) == BpRewardState.Achieved)
                yield return settings.BonusPremiumRewards[i];
        }

        for (int level = 1; level <= Math.Min(season.Level, settings.RewardMapSize); level++)
        {
            var rewards = settings.GetReward(level - 1);
            if (season.GetBasicRewardState(level) == BpRewardState.Achieved) yield return rewards.BasicReward;
            if (season.GetPremiumRewardState(level) == BpRewardState.Achieved) yield return rewards.PremiumReward;
        }

        if (season.GetNotReceivedFinalRewards(settings.FinalLevelNum) > 0) yield return settings.FinalReward;
    }

    private static RewardDataSerialized FindNextReward(BpSeasonProfile season, BpSeasonSettings settings)
    {
        if (season.Level >= settings.RewardMapSize) return settings.FinalReward;
        var next = settings.GetReward(season.Level);
        return season.IsBattlePassPurchased ? next.PremiumReward : next.BasicReward;
    }

    private static void OnButton_Click() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(BattlePassScreen.PageName));

    private void RefreshTokens() => parts.Tokens.Text = NumberFormatHelper.Format(BattlePassProfile.Profile.TokensAmount);

    private IEnumerator CycleRewards(RewardDataSerialized[] ready)
    {
        for (int i = 0; ; i = (i + 1) % ready.Length)
        {
            ShowReward(ready[i], isReady: true);
            if (ready.Length == 1) yield break;
            yield return Wait.Seconds(RewardInterval);
        }
    }

    private void ShowReward(RewardDataSerialized reward, bool isReady)
    {
        var item = reward.ToRewardData()!.GetUsefulReward();
        shownReward = (new(item.RewardId, RewardFace.PrizeOf(item)), isReady);
    }

    /// <summary>
    /// Draws the reward in a frame, which is gold for owners of the battle pass. Claimable rewards have a light behind them.
    /// </summary>
    private static void DrawPrize(Paper p, Vector2 size, (ShownPrize Shown, bool IsReady, bool HasPass) now)
    {
        const float edge = 5;
        var middle = Shape.P(size.X / 2, size.Y / 2);
        var window = Shape.Box(edge, edge, size.X - 2 * edge, size.Y - 2 * edge, 12);
        var prize = now.Shown.Prize;
        p.Fill(now.HasPass ? Style.Gold : p.World.Tone(now.IsReady ? 0 : 4.6f), Shape.Box(0, 0, size.X, size.Y, 16));
        if (now.IsReady) Halo.Draw(p, window, middle, size.X * 0.34f, Math.Max(1, prize.Rank));
        else p.Hole(p.World.Tone(7), 4, window);
        prize.Draw(p, middle, size.X * 0.3f);
    }

    private sealed record Parts(Button Button, Label Name, BpExpProgressBar Experience, Label Tokens);
}
