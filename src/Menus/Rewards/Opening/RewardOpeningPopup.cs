using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Rewards;

/// <summary>
/// Popup that opens a chest or gift whose contents have already been granted. Cards fly out, and each click turns over the next one. "Take
/// all" or Escape skips to the end.
/// </summary>
public abstract class RewardOpeningPopup : UIScript
{
    /// <summary>How long the background takes to cover the previous page, or to reveal it again, in seconds.</summary>
    private const float TransitionSeconds = 0.3f;

    /// <summary>
    /// Times in the opening animation, in seconds since its start: the face on a chest opens its eyes, the chest or gift starts to shake,
    /// its lid opens slightly, the lid opens fully and the cards start to fly out, the cards have formed a fan, and the animation ends.
    /// </summary>
    private const float WakeTime = 0.1f, ShakeTime = 0.25f, LiftTime = 0.5f, OpenTime = 0.65f, CardsOutTime = 1.15f, EndTime = 1.5f;

    private const float ShakeDegrees = 5;

    /// <summary>Angular frequency of the shaking chest or gift, in radians per second.</summary>
    private const float ShakeSpeed = 60;

    /// <summary>
    /// How long the light from the chest or gift takes to spread from one paper layer of the background to the next, in seconds.
    /// </summary>
    private const float LightSecondsPerSheet = 0.15f;

    /// <summary>Half the width of a chest or gift of the lowest rarity, in canvas units.</summary>
    private const float ContainerRadius = 206;

    /// <summary>Vertical position of the chest's or gift's bottom edge, relative to the centre of the popup, in canvas units.</summary>
    private const float ContainerBottomY = -470;

    /// <summary>Vertical position of the top of the card fan, relative to the centre of the popup, in canvas units.</summary>
    private const float FanTopY = 275;

    /// <summary>How much <see cref="ContainerRadius"/> and <see cref="FanTopY"/> grow with each level of rarity, in canvas units.</summary>
    private const float ExtraSizePerRarity = 10;

    /// <summary>Half the width of the chest or gift while the cards are turned over, in canvas units.</summary>
    private const float LoweredRadius = 138;

    /// <summary>
    /// Vertical position of the chest's or gift's bottom edge while the cards are turned over, relative to the centre of the popup, in
    /// canvas units.
    /// </summary>
    private const float LoweredBottomY = -560;

    private const float LowerSeconds = 0.35f;

    /// <summary>
    /// Delay before a click can close the popup after "Take all", in seconds. Otherwise, players who double-click the button wouldn't see
    /// the cards.
    /// </summary>
    private const float DoubleClickSeconds = 0.4f;

    /// <summary>Delay between a card starting to turn over and its front becoming visible, in seconds.</summary>
    private const float FaceDelay = 0.16f;

    /// <summary>How long the light from a card takes to spread from one paper layer of the background to the next, in seconds.</summary>
    private const float CardLightSecondsPerSheet = 0.06f;

    /// <summary>Delay between revealing a card and counting up its reward, in seconds.</summary>
    private const float CountDelay = 0.5f;

    private const float CountSeconds = 0.8f, CrumbleSeconds = 0.5f, CountSoundInterval = 0.13f;

    /// <summary>Number of frames between starting to render a card in advance and starting to render its background.</summary>
    private const int FramesPerPainting = 3;

    private const float ButtonWidth = 240;
    private const float CaptionTop = 1010, CaptionHeight = 48, CaptionSize = 28;
    private const float FadeSeconds = 0.15f;

    private static readonly PageMaker make = new(PaperWorld.Castle);

    private readonly string page;
    private readonly FocusScope focusScope = new();
    private readonly Button anywhereButton, takeAllButton;
    private readonly SceneObject content;
    private readonly Mask contentMask, rimMask;
    private readonly RectTransform cardParent;
    private readonly OpeningRoom room;
    private readonly RewardContainer container;
    private readonly OpeningCards cards;
    private readonly Label caption;
    private RewardContainer.Kind kind = RewardContainer.Kind.Of(ChestType.Chest1);
    private IReadOnlyList<GrantedReward> rewards = [];

    /// <summary>
    /// Start time of the most recent burst of confetti, as a value of <see cref="Time.Now"/>, or 0 if there was none. The rarity determines
    /// the size and colour of the burst.
    /// </summary>
    private (float Since, int Rarity) lastScraps;

    /// <summary>Routine that turns over the most recent card and counts up its reward.</summary>
    private Routine? cardRoutine;

    /// <summary>The card that the next click turns over.</summary>
    private RewardCard? nextCard;

    /// <summary>Number of cards that have been turned over.</summary>
    private int turnedCount;

    private bool isTapped;
    private bool isTakingAll;

    protected RewardOpeningPopup(UiController pages, string page)
    {
        this.page = page;
        var root = new SceneObject(page, pages.Object.Rect).Rect.Stretch();
        // With a separate canvas, the pages below aren't drawn while the popup covers them.
        root.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = ExtraLayerUI.Order - 1 });
        root.Object.Add<Raycaster>();
        root.Object.Add<HitArea>();
        anywhereButton = root.Object.Add<ClickAnywhereButton>();
        anywhereButton.Clicked += Tap;
        root.Object.Add(new UIOnHardBack { Clicked = GoBack });

        content = new SceneObject("Content", root);
        contentMask = content.Add<Mask>();
        room = new SceneObject("Room", content.Rect.Stretch()).Add<OpeningRoom>();
        room.Rect.Stretch();
        Sheet = new SceneObject("Sheet", content.Rect).Rect;
        Sheet.Object.Add<PaperFrame>();
        new SceneObject("Scraps", Sheet).Add(new Sketch { Drawer = DrawScraps }).Rect.Stretch();

        container = new SceneObject("Thing", Sheet).Add<RewardContainer>();
        rimMask = new SceneObject("Rim", Sheet).Add<Mask>();
        rimMask.Object.Rect.Pivot = new(0.5f, 0);
        rimMask.Object.Rect.SizeDelta = new(Style.W * 2, Style.H * 2);
        cardParent = new SceneObject("Cards", rimMask.Object.Rect).Rect.Anchor(0.5f, 0);
        cardParent.SizeDelta = default;
        cards = new(make.World, cardParent, Sheet);

        caption = make.Text(Sheet, "lbl_taptocontinue", CaptionSize, make.World.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, CaptionTop, Style.W, CaptionHeight);
        takeAllButton = make.Button(content.Rect, "lbl_takeall");
        takeAllButton.Rect.Pivot = new(1, 0);
        takeAllButton.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.SideMargin, Style.SideMargin);
        takeAllButton.Rect.SizeDelta = new(ButtonWidth, Style.MinTouchSize);
        takeAllButton.Clicked += TakeAll;
        foreach (var direction in new[] { Vector2.UnitX, -Vector2.UnitY }) anywhereButton.SetNeighbour(direction, takeAllButton);
        foreach (var direction in new[] { -Vector2.UnitX, Vector2.UnitY }) takeAllButton.SetNeighbour(direction, anywhereButton);

        pages.AddPage(page, root.Object.Add<UiPanel>(), isPopup: true);
        root.Object.SetActive(false);
        root.Object.Add(this);
    }

    /// <summary>Raised when the popup has closed.</summary>
    public event Action? Closed;

    /// <summary>Content area of the popup, 1920 x 1080 canvas units in size.</summary>
    private protected RectTransform Sheet { get; }

    private protected static PageMaker Make => make;

    /// <summary>Routine that waits for the next click. While the player holds the button down, the next card looks pressed.</summary>
    protected IEnumerator NextClick
    {
        get
        {
            isTapped = false;
            while (!isTapped)
            {
                nextCard?.IsPressed = anywhereButton.IsPressed;
                yield return null;
            }
        }
    }

    /// <summary>Sets the chest or gift and the cards that the popup shows when it opens.</summary>
    /// <param name="kind">Appearance of the chest or gift.</param>
    /// <param name="rewards">The contents, which have already been granted, in the order of their cards.</param>
    private protected void Init(RewardContainer.Kind kind, IReadOnlyList<GrantedReward> rewards)
    {
        this.kind = kind;
        this.rewards = rewards;
        container.Show(kind, ContainerRadius + kind.Rarity * ExtraSizePerRarity);
        cards.Lay(rewards.Select(RewardFace.Of));
    }

    protected override void OnEnabled()
    {
        isTapped = false;
        isTakingAll = false;
        turnedCount = 0;
        lastScraps = default;

        caption.Alpha = 0;
        takeAllButton.Object.SetActive(false);
        container.Object.SetActive(true);
        container.Rect.AnchoredPosition = new(0, ContainerBottomY);
        container.Rect.LocalScale = Vector3.One;

        contentMask.Hole = _ => room.Hole;
        content.SetActive(false);
        room.Reset(kind.Rarity);
        focusScope.TakeFocus(anywhereButton.Object, isOnlyControl: true);
        StartRoutine(Open());
    }

    protected override void OnDisabled()
    {
        cards.Clear();
        if (IsBeingDestroyed) return;
        focusScope.ReturnFocus();
        Closed.Raise();
    }

    /// <summary>Called when the player has seen all cards and clicks again. Closes the popup by default.</summary>
    protected virtual void OnRewardsShown() => Close();

    protected void SetCaptionVisible(bool on) => caption.FadeTo(on ? 1 : 0, FadeSeconds);

    protected void Close()
    {
        StopAllRoutines();
        EndCounting();
        SoundManager.PlaySound("PopupClose");
        contentMask.Hole = _ => room.Hole;
        room.Open(TransitionSeconds, () => UiController.Close(page));
    }

    private protected void ClearCards()
    {
        cards.Clear();
        turnedCount = 0;
    }

    /// <summary>Lights up the background in the colour of the given rarity and throws confetti into the air.</summary>
    private protected void LightUp(int rarity)
    {
        room.LightUp(rarity, CardLightSecondsPerSheet);
        ThrowScraps(rarity);
    }

    private IEnumerator Open()
    {
        if (rewards.Count == 0)
        {
            UiController.Close(page);
            yield break;
        }

        while (!room.IsReady) yield return null;            // painted on another thread
        content.SetActive(true);
        room.Close(TransitionSeconds);
        yield return Wait.Seconds(TransitionSeconds);

        contentMask.Hole = null;
        room.Prepare(kind.Rarity);
        SoundManager.PlaySound(kind.Sound);
        bool isLit = false;
        for (float time = 0; time < EndTime; time += Time.Delta)
        {
            ShowOpening(time);
            if (time >= LiftTime && !isLit)
            {
                isLit = true;
                room.LightUp(kind.Rarity, LightSecondsPerSheet);
                ThrowScraps(kind.Rarity);
            }
            yield return null;
        }
        ShowOpening(EndTime);

        PaperMotion.Fade(takeAllButton.Object, show: true);
        StartRoutine(PaintAhead());
        for (int i = 0; i < rewards.Count; i++)
        {
            nextCard = cards.Cards[i];
            yield return NextClick;
            nextCard.IsPressed = false;
            if (i == 0) LowerContainer();
            else SoundManager.PlaySound("ButtonClick");
            EndCounting();
            cardRoutine = StartRoutine(OpenCard(i));
            turnedCount = i + 1;
        }

        nextCard = null;
        yield return NextClick;
        TakeAll();
    }

    /// <summary>Renders the cards and their backgrounds in advance, one at a time to keep the frame rate steady.</summary>
    private IEnumerator PaintAhead()
    {
        foreach (var card in cards.Cards)
        {
            cards.Prepare(card);
            yield return Wait.Frames(FramesPerPainting);
            while (!room.Prepare(card.Face.Prize.Rank)) yield return null;
        }
    }

    /// <summary>Sets the chest or gift and the cards to their state at the given time in the opening animation.</summary>
    /// <param name="time">Time since the start of the animation, in seconds.</param>
    private void ShowOpening(float time)
    {
        container.IsAwake = time > WakeTime;
        container.Rect.LocalAngle = time is > ShakeTime and < LiftTime ? ShakeDegrees * MathF.Sin(time * ShakeSpeed) : 0;
        container.Lift(GetProgress(LiftTime, OpenTime));
        if (time < OpenTime) return;

        container.Open(GetProgress(OpenTime, CardsOutTime));

        // The mask hides the cards below the rim. Moving their parent back keeps their positions relative to the centre of the popup.
        var rimPosition = new Vector2(0, ContainerBottomY + container.Rim);
        rimMask.Object.Rect.AnchoredPosition = rimPosition;
        cardParent.AnchoredPosition = -rimPosition;
        rimMask.Enabled = time < CardsOutTime;
        cards.FlyOut(rimPosition, FanTopY + kind.Rarity * ExtraSizePerRarity - rimPosition.Y, Ease.Out(GetProgress(OpenTime, CardsOutTime)));

        float GetProgress(float start, float end) => Math.Clamp((time - start) / (end - start), 0, 1);
    }

    private void LowerContainer()
    {
        container.Rect.MoveTo(new Vector2(0, LoweredBottomY), LowerSeconds);
        container.Rect.ScaleTo(new(new Vector2(LoweredRadius / container.Radius), 1), LowerSeconds);
    }

    private IEnumerator OpenCard(int index)
    {
        var card = cards.Cards[index];
        var reward = rewards[index];
        int rarity = card.Face.Prize.Rank;

        SoundManager.PlaySound(OpeningCards.GetTurnSound(rarity));
        cards.Turn(index);
        yield return Wait.Seconds(FaceDelay);
        LightUp(rarity);
        yield return Wait.Seconds(CountDelay);

        if (reward.DuplicateReward is not null)
        {
            SoundManager.PlaySound("Duplicate");
            card.ShowGain(CrumbleSeconds);
            yield return Wait.Seconds(CrumbleSeconds);
        }
        ExtraLayerUI.I.PlayAddAnimation(reward, card.Transform.Position, hidesAfterwards: true);
        if (card.Face.AmountForUpgrade == 0) yield break;

        card.ShowGain(CountSeconds);
        for (float time = 0; time < CountSeconds; time += CountSoundInterval)
        {
            SoundManager.PlaySound("ResIncrease");
            yield return Wait.Seconds(CountSoundInterval);
        }
    }

    private void Tap() => isTapped = true;

    private void GoBack()
    {
        if (isTakingAll) Tap();
        else TakeAll();
    }

    private void TakeAll()
    {
        if (isTakingAll || !room.IsClosed) return;
        isTakingAll = true;
        StopAllRoutines();
        EndCounting();
        StartRoutine(ShowAll());
    }

    private IEnumerator ShowAll()
    {
        nextCard = null;
        SoundManager.PlaySound("TakeAll");
        PaperMotion.Fade(takeAllButton.Object, show: false);
        anywhereButton.Select();

        if (!cards.Cards[0].Object.ActiveSelf) ShowOpening(OpenTime);
        rimMask.Enabled = false;
        room.GoDark(CardLightSecondsPerSheet);
        container.Rect.MoveTo(new Vector2(0, -Style.H), LowerSeconds, Ease.In, () => container.Object.SetActive(false));
        cards.Spread();
        yield return Wait.Seconds(DoubleClickSeconds);
        SetCaptionVisible(true);
        yield return NextClick;

        OnRewardsShown();
    }

    /// <summary>Skips the rest of the counting animations, because the player has moved on.</summary>
    private void EndCounting()
    {
        cardRoutine?.Stop();
        for (int i = 0; i < turnedCount; i++) cards.Cards[i].ShowGain(0);
        ExtraLayerUI.I.HideAllPanels();
    }

    private void ThrowScraps(int rarity) => lastScraps = (Time.Now, rarity);

    private void DrawScraps(SKCanvas canvas, Vector2 _)
    {
        if (lastScraps.Since == 0) return;
        using var p = new Paper(canvas, make.World);
        Vault.Scraps(p, OpeningRoom.LightCentre, lastScraps.Rarity, Time.Now - lastScraps.Since);
    }
}
