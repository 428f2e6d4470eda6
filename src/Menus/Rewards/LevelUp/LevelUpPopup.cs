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

/// <summary>
/// Popup that celebrates a new player level. It first shows the level number and then the reward, which has already been granted.
/// </summary>
public sealed class LevelUpPopup : UIScript
{
    public const string PageName = "LevelUpPopup";

    /// <summary>Time after which the reward appears even without a click, in seconds.</summary>
    private const float IntroSeconds = 3;

    /// <summary>Duration of the transition from the level number to the reward, in seconds.</summary>
    private const float OpenSeconds = 0.5f;

    /// <summary>How long the reward must be visible before the player can close the popup, in seconds.</summary>
    private const float CloseDelay = 0.25f;

    private const float FadeSeconds = 0.15f;

    /// <summary>Distance from the top of the background image to the floor, in canvas units.</summary>
    private const float Floor = 986;

    private const float CardScale = 1.5f;

    /// <summary>How far the reward card rises when it appears, in canvas units.</summary>
    private const float CardRise = 60;

    private const float RingRadius = 236, RingWidth = 46;

    /// <summary>Radius of the level number's ring once it has shrunk and moved to the corner of the reward card, in canvas units.</summary>
    private const float FinalRingRadius = 64;

    private static readonly PaperWorld night = PaperWorld.Castle;

    /// <summary>Centre of the light behind the reward card, in the 1920 x 1080 background image.</summary>
    private static readonly SKPoint lightCentre = P(960, 500);

    /// <summary>Centre of the level number's ring before the reward appears, in the 1920 x 1080 background image.</summary>
    private static readonly SKPoint ringStart = P(960, 326);

    /// <summary>Final centre of the level number's ring, at the top left corner of the reward card.</summary>
    private static readonly SKPoint ringEnd = lightCentre + P(-0.75f * PrizeCard.Width + 12, 52 - 0.75f * PrizeCard.Height);

    private readonly Parts parts;
    private RewardCard? card;
    private GrantedReward? reward;
    private Action<bool>? onClosed;
    private int level;
    private bool isRewardShown, canClose, isLeaving;

    /// <summary>Time at which confetti was thrown behind the reward card, or null if it hasn't been yet.</summary>
    private float? scrapsThrownAt;

    private LevelUpPopup(Parts parts)
    {
        this.parts = parts;
        parts.Frame.AnywhereButton!.Clicked += Continue;
        parts.Frame.Closed = Leave;
        parts.Frame.Object.Get<UiPanel>()!.OnHidden += _ => SingleReward.OpenGiftOrContinue(reward, GoToNext);
    }

    public static void Build(PageMaker make, UiController pages)
    {
        var frame = make.PopupWithoutCard(pages, PageName, "lbl_reward_", isOpaque: true);
        var intro = LevelUpIntro.Build(make, frame.Object.Rect);
        intro.Transform.SendToBack();
        var vault = new SceneObject("Vault", frame.Object.Rect).Add(new PaperBackground { Painter = DrawVault });
        vault.Rect.Stretch();
        vault.Transform.SendToBack();

        LevelUpPopup popup = null!;
        var scraps = new SceneObject("Scraps", frame.Card).Add(new Sketch { Drawer = (canvas, _) => popup.DrawScraps(canvas) });
        scraps.Rect.Stretch();
        scraps.Transform.SendToBack();

        var ring = make.Paper.Paint(frame.Card, "Ring", () => popup.level, static (p, s, level) => DrawRing(p, s.X / 2, level), overhang: 30);
        ring.Rect.SizeDelta = new(2 * RingRadius);

        frame.Title.Style = frame.Title.Style with { Color = night.Ink };
        var caption = new PageMaker(night).Text(frame.Card, "lbl_taptocontinue", 28, night.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, 1010, Style.W, 48);
        popup = frame.Object.Add(new LevelUpPopup(new(frame, vault, intro, ring, caption)));
    }

    /// <summary>Starts rendering the images for a level-up on other threads. Call this shortly before <see cref="ShowLevel"/>.</summary>
    public static void Prepare(int level)
    {
        if (UiController.GetPanel<LevelUpPopup>(PageName) is not { } popup) return;
        popup.level = level;
        popup.parts.Intro.Prepare();
        popup.parts.Ring.Prepare();

        var item = SettingsProvider.GetLevelProgressSettings().Levels[level - 1].ToRewardData();
        if (item is not null) popup.PrepareVault(RewardFace.PrizeOf(item).Rank);
    }

    /// <summary>Grants the reward for reaching a level and opens the popup.</summary>
    /// <param name="level">The level that the player has reached.</param>
    /// <param name="onClosed">
    /// Called after the popup has closed and the player has opened any gift it contained. Receives true if they pressed Escape to leave, or
    /// false if they clicked to continue.
    /// </param>
    public static void ShowLevel(int level, Action<bool>? onClosed = null)
    {
        if (UiController.GetPanel<LevelUpPopup>(PageName) is not { } popup) return;
        popup.Init(level);
        popup.onClosed = onClosed;
        UiController.Open(PageName);
        popup.StartRoutine(popup.ShowIntro());
    }

    private void Init(int level)
    {
        this.level = level;
        isRewardShown = canClose = isLeaving = false;
        scrapsThrownAt = null;

        var entry = SettingsProvider.GetLevelProgressSettings().Levels[level - 1];
        var item = entry.ToRewardData();
        if (entry.RewardType == LevelProgressRewarType.Keys)
            GameLogger.LogError("Keys used in level up reward! Obsolete resources", LogChannel.Rewards);

        reward = SingleReward.Grant(item, () => ProfileManager.SetPlayerLevelReward(level), GoToNext);
        if (item is null) return;

        AnalyticsAggregator.LogLevelUpRewardGained(level, entry.RewardId);
        card?.Object.Destroy();
        card = RewardCard.Build(night, parts.Frame.Card, RewardFace.Of(reward!));
        card.Rect.LocalScale = new(new Vector2(CardScale), 1);
        card.Object.SetActive(false);
        parts.Ring.Transform.BringToFront();

        // Arena and world cards already say that they are new, but arrow cards don't.
        LocalizationItem.Set(parts.Frame.Title, item.RewardKind == RewardType.Arrow ? "rwrd_newarrow" : "lbl_reward_");

        card.RestScale = CardScale;
        foreach (bool isBack in new[] { true, false }) card.Prepare(isBack, CardScale);
        PrepareVault(card.Face.Prize.Rank);
    }

    private void PrepareVault(int rarity)
    {
        parts.Vault.World = Rarity.Worlds[rarity];
        parts.Vault.Prepare();
    }

    private IEnumerator ShowIntro()
    {
        SoundManager.PlaySound("LevelUp");
        parts.Frame.Title.Alpha = parts.Caption.Alpha = 0;
        parts.Ring.Rect.LocalScale = Vector3.One;
        parts.Ring.Rect.AnchoredPosition = ToAnchoredPosition(ringStart);
        parts.Intro.Begin();

        // Keep the reward's background hidden for now. If it isn't painted yet, drawing it would delay a frame.
        parts.Vault.Object.SetActive(false);
        yield return Wait.Seconds(IntroSeconds);
        StartRoutine(ShowReward());
    }

    private IEnumerator ShowReward()
    {
        isRewardShown = true;
        if (card is null || reward is null)
        {
            canClose = true;
            Continue();
            yield break;
        }

        parts.Vault.Object.SetActive(true);
        parts.Intro.Reveal(card.Face.Prize.Rank, OpenSeconds);
        parts.Ring.Rect.MoveTo(ToAnchoredPosition(ringEnd), OpenSeconds);
        parts.Ring.Transform.ScaleTo(new(new Vector2(FinalRingRadius / RingRadius), 1), OpenSeconds);
        yield return Wait.Seconds(OpenSeconds);

        SoundManager.PlaySound("PrizePopup");
        var position = ToAnchoredPosition(lightCentre + P(0, 40));
        card.Degrees = 0;
        card.Rect.AnchoredPosition = position - new Vector2(0, CardRise);
        card.Object.SetActive(true);
        card.Rect.MoveTo(position, CloseDelay);
        card.Turn();
        scrapsThrownAt = Time.Now;
        parts.Frame.Title.FadeTo(1, FadeSeconds);
        yield return Wait.Seconds(CloseDelay);

        canClose = true;
        parts.Caption.FadeTo(1, FadeSeconds);
        ExtraLayerUI.I.PlayAddAnimation(reward, card.Transform.Position, hidesAfterwards: false);
    }

    /// <summary>Skips to the reward, or closes the popup if the reward is already visible.</summary>
    private void Continue()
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
        if (!parts.Frame.Object.Get<UiPanel>()!.IsShown) return; // already closing after a click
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
        var callback = onClosed;
        onClosed = null;
        callback?.Invoke(isLeaving);
    }

    /// <summary>Converts a point in the background image to a position relative to the centre of the popup, with y pointing up.</summary>
    private static Vector2 ToAnchoredPosition(SKPoint point) => new(point.X - Style.W / 2, Style.H / 2 - point.Y);

    private static void DrawVault(Paper p)
    {
        int rarity = Array.IndexOf(Rarity.Worlds, p.World);
        Vault.Draw(p, lightCentre, 1.15f * OpeningRoom.GetLightScale(p.Width), rarity, rarity + 1, Floor);
    }

    private void DrawScraps(SKCanvas canvas)
    {
        if (scrapsThrownAt is not { } start || card is null) return;
        using var p = new Paper(canvas, night);
        Vault.Scraps(p, lightCentre + P(0, 60), card.Face.Prize.Rank, Time.Now - start);
    }

    /// <summary>Draws a full experience ring with the level number inside.</summary>
    private static void DrawRing(Paper p, float r, int level)
    {
        var at = P(r, r);
        CardParts.Card(p, Disc(at, r), Style.GoldDark, RingWidth * 0.18f, Style.Gold);
        p.Hole(p.World.Tone(0), RingWidth * 0.1f, Disc(at, r - RingWidth));
        string text = $"{level}";
        float size = r * (text.Length > 2 ? 0.7f : 0.98f);
        // A leading 1 is so narrow that the number would look off-centre.
        float offsetX = text[0] == '1' ? size * 0.055f : 0;
        p.Text(text, at.X - offsetX, at.Y + size * 0.355f, size, p.Ink, SKTextAlign.Center);
    }

    private sealed record Parts(PopupFrame Frame, PaperBackground Vault, LevelUpIntro Intro, Painting Ring, Label Caption);
}
