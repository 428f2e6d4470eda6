using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>Celebrates a level of the player: first its number, then what it brings. That is booked before the popup comes.</summary>
public sealed class LevelUpPopup : UIScript
{
    public const string PageName = "LevelUpPopup";

    private const float NumberSeconds = 3, OpenSeconds = 0.5f, CloseDelay = 0.25f, FadeSeconds = 0.15f;
    private const float Floor = 986, CardScale = 1.5f, CardBelow = 60, RingRadius = 236, RingWidth = 46, SealRadius = 64;

    private static readonly PaperWorld night = PaperWorld.Castle;

    private static readonly SKPoint lamp = P(960, 500), sun = P(960, 326), seal = lamp + P(-0.75f * PrizeCard.Wide + 12, 52 - 0.75f * PrizeCard.High);

    private readonly Parts parts;
    private RewardCard? card;
    private GrantedReward? reward;
    private Action<bool>? onClosed;
    private int level;
    private bool isRewardShown, canClose, isLeaving;

    private LevelUpPopup(Parts parts)
    {
        this.parts = parts;
        parts.Frame.Anywhere!.Clicked += GoOn;
        parts.Frame.Closed = Leave;
        parts.Frame.Object.Get<UiPanel>()!.OnHidden += _ => GivenGift.GoOn(reward, GoToNext);
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var frame = make.OpenPopup(pages, PageName, "lbl_reward_", isOpaque: true);
        var number = LevelNumber.Build(make, frame.Object.Rect);
        number.Transform.SendToBack();
        var vault = new SceneObject("Vault", frame.Object.Rect).Add(new PaperBackground { Painter = DrawVault });
        vault.Rect.Stretch();
        vault.Transform.SendToBack();

        LevelUpPopup popup = null!;
        var ring = make.Paper.Paint(frame.Card, "Ring", () => popup.level, static (p, s, level) => DrawRing(p, s.X / 2, level), overhang: 30);
        ring.Rect.SizeDelta = new(2 * RingRadius);
        frame.Title.Style = frame.Title.Style with { Color = night.Ink };
        var caption = new PageMaker(night).Text(frame.Card, "lbl_taptocontinue", 28, night.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, 1010, Style.W, 48);
        popup = frame.Object.Add(new LevelUpPopup(new(frame, vault, number, ring, caption)));
    }

    /// <summary>It comes soon: other threads paint what will be seen of it.</summary>
    public static void Prepare(int level)
    {
        if (UiController.GetPanel<LevelUpPopup>(PageName) is not { } popup) return;
        popup.level = level;
        popup.parts.Number.Prepare();
        popup.parts.Ring.Prepare();
        if (SettingsProvider.GetLevelProgressSettings().Levels[level - 1].ToRewardData() is { } item) popup.PrepareVault(RewardFace.PrizeOf(item).Rank);
    }

    /// <summary>Gives what a level brings, and shows it.</summary>
    /// <param name="onClosed">Hears whether the player wants to leave; else he has looked at it, and is ready for the next one.</param>
    public static void ShowLevel(int level, Action<bool>? onClosed = null)
    {
        if (UiController.GetPanel<LevelUpPopup>(PageName) is not { } popup) return;
        popup.Init(level);
        popup.onClosed = onClosed;
        UiController.Open(PageName);
        popup.StartRoutine(popup.ShowNumber());
    }

    private void Init(int level)
    {
        this.level = level;
        (isRewardShown, canClose, isLeaving) = (false, false, false);
        var entry = SettingsProvider.GetLevelProgressSettings().Levels[level - 1];
        var item = entry.ToRewardData();
        if (entry.RewardType == LevelProgressRewarType.Keys) GameLogger.LogError("Keys used in level up reward! Obsolete resources", LogChannel.Rewards);
        reward = GivenGift.Book(item, () => ProfileManager.SetPlayerLevelReward(level), GoToNext);
        if (item is null) return;
        AnalyticsAggregator.LogLevelUpRewardGained(level, entry.RewardId);
        card?.Object.Destroy();
        card = RewardCard.Build(night, parts.Frame.Card, RewardFace.Of(reward!));
        card.Rect.LocalScale = new(new Vector2(CardScale), 1);
        card.Object.SetActive(false);
        parts.Ring.Transform.BringToFront();
        LocalizationItem.Set(parts.Frame.Title, item.RewardKind == RewardType.Arrow ? "rwrd_newarrow" : "lbl_reward_");     // cards of arenas and worlds say themselves that they are new
        card.RestScale = CardScale;
        foreach (bool isBack in new[] { true, false }) card.Prepare(isBack, CardScale);
        PrepareVault(card.Face.Prize.Rank);
    }

    private void PrepareVault(int rarity)
    {
        parts.Vault.World = Rarity.Worlds[rarity];
        parts.Vault.Prepare();
    }

    private IEnumerator ShowNumber()
    {
        SoundManager.PlaySound("LevelUp");
        parts.Frame.Title.Alpha = parts.Caption.Alpha = 0;
        parts.Ring.Rect.LocalScale = Vector3.One;
        parts.Ring.Rect.AnchoredPosition = PlaceOf(sun);
        parts.Number.Begin();
        // It lies behind, and no frame is to wait for it.
        parts.Vault.Object.SetActive(false);
        yield return Wait.Seconds(NumberSeconds);
        StartRoutine(ShowReward());
    }

    private IEnumerator ShowReward()
    {
        isRewardShown = true;
        if (card is null || reward is null)
        {
            canClose = true;
            GoOn();
            yield break;
        }
        parts.Vault.Object.SetActive(true);
        parts.Number.Open(card.Face.Prize.Rank, OpenSeconds);
        parts.Ring.Rect.MoveTo(PlaceOf(seal), OpenSeconds);
        parts.Ring.Transform.ScaleTo(new(new Vector2(SealRadius / RingRadius), 1), OpenSeconds);
        yield return Wait.Seconds(OpenSeconds);
        SoundManager.PlaySound("PrizePopup");
        var place = PlaceOf(lamp + P(0, 40));
        card.Degrees = 0;
        card.Rect.AnchoredPosition = place - new Vector2(0, CardBelow);
        card.Object.SetActive(true);
        card.Rect.MoveTo(place, CloseDelay);
        card.Turn();
        parts.Frame.Title.FadeTo(1, FadeSeconds);
        yield return Wait.Seconds(CloseDelay);
        canClose = true;
        parts.Caption.FadeTo(1, FadeSeconds);
        ExtraLayerUI.I.Count(reward, card.Transform.Position, hidesAfterwards: false);
    }

    /// <summary>The first click calls for the reward, the next one for what comes then.</summary>
    private void GoOn()
    {
        if (!isRewardShown)
        {
            StopAllRoutines();
            StartRoutine(ShowReward());
        }
        else if (canClose) Close();
    }

    private void Leave()
    {
        isLeaving = true;
        Close();
    }

    private void Close()
    {
        canClose = false;
        StopAllRoutines();
        ExtraLayerUI.I.HideAllPanels();
        UiController.Close(PageName);
        SoundManager.PlaySound("PopupClose");
    }

    private void GoToNext()
    {
        var then = onClosed;
        onClosed = null;
        then?.Invoke(isLeaving);
    }

    private static Vector2 PlaceOf(SKPoint at) => new(at.X - Style.W / 2, Style.H / 2 - at.Y);

    private static void DrawVault(Paper p)
    {
        int rarity = Array.IndexOf(Rarity.Worlds, p.World);
        Vault.Draw(p, lamp, 1.15f * OpeningRoom.SpreadIn(p.Width), rarity, rarity + 1, Floor);
        Vault.Scraps(p, lamp + P(0, 60), rarity, 400);
    }

    /// <summary>The ring of experience from the player's plate, closed, with the level in it.</summary>
    private static void DrawRing(Paper p, float r, int level)
    {
        var at = P(r, r);
        CardParts.Card(p, Disc(at, r), Style.GoldDark, RingWidth * 0.18f, Style.Gold);
        p.Hole(p.World.Tone(0), RingWidth * 0.1f, Disc(at, r - RingWidth));
        string text = $"{level}";
        float size = r * (text.Length > 2 ? 0.7f : 0.98f), lean = text[0] == '1' ? size * 0.055f : 0;         // a 1 leaves half of its place empty
        p.Text(text, at.X - lean, at.Y + size * 0.355f, size, p.Ink, SKTextAlign.Center);
    }

    private sealed record Parts(PopupFrame Frame, PaperBackground Vault, LevelNumber Number, Painting Ring, Label Caption);
}
