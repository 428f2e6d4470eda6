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
/// Popup that opens a chest or gift. Cards fly out and are turned over one by one. Their rewards have already been granted. A click
/// anywhere turns the next card, and "Take all" or Escape skips to the end.
/// </summary>
public abstract class RewardOpeningPopup : UIScript
{
    /// <summary>Time that the background takes to close over the previous page, or to open again, in seconds.</summary>
    private const float PaperSeconds = 0.3f;

    /// <summary>Time of a step in the opening animation, in seconds after its start.</summary>
    private const float Wakes = 0.1f, Shakes = 0.25f, Lifts = 0.5f, Opens = 0.65f, CardsOut = 1.15f, Rests = 1.5f;

    private const float ShakeDegrees = 5;

    /// <summary>Speed of the shaking, in radians per second.</summary>
    private const float ShakeSpeed = 60;

    /// <summary>Time that the light from the chest or gift takes to spread from one sheet of paper to the next, in seconds.</summary>
    private const float SheetSeconds = 0.15f;

    /// <summary>Half the width of a chest or gift of the lowest rarity, in canvas units.</summary>
    private const float StandRadius = 206;

    /// <summary>Vertical position of the chest or gift relative to the centre of the popup, in canvas units.</summary>
    private const float StandFoot = -470;

    /// <summary>Vertical position of the top of the fan relative to the centre of the popup, in canvas units.</summary>
    private const float FanTop = 275;

    /// <summary>Amount by which <see cref="StandRadius"/> and <see cref="FanTop"/> grow with each rarity.</summary>
    private const float MorePerRarity = 10;

    /// <summary>Half the width of the chest or gift while the cards are turned over, in canvas units.</summary>
    private const float AsideRadius = 138;

    /// <summary>Vertical position of the chest or gift while the cards are turned over, in canvas units.</summary>
    private const float AsideFoot = -560;

    private const float AsideSeconds = 0.35f;

    /// <summary>Time from the start of a card's turn until its face is visible, in seconds.</summary>
    private const float FaceSeen = 0.16f;

    /// <summary>Time that the light of a card takes to spread from one sheet of paper to the next, in seconds.</summary>
    private const float CardLightSeconds = 0.06f;

    /// <summary>Time between the first view of a card's face and the counting of its reward, in seconds.</summary>
    private const float CardCounts = 0.5f;

    private const float CountSeconds = 0.8f, CrumbleSeconds = 0.5f, CountSoundGap = 0.13f;

    /// <summary>Number of frames to wait after each card that is painted in advance.</summary>
    private const int FramesToPaint = 3;

    private const float ButtonWidth = 240;
    private const float CaptionTop = 1010, CaptionHeight = 48, CaptionSize = 28;
    private const float FadeSeconds = 0.15f;

    private static readonly PageMaker make = new(PaperWorld.Castle);

    private readonly string page;
    private readonly FocusScope keys = new();
    private readonly Button anywhere, takeAll;
    private readonly SceneObject content;
    private readonly Mask paper, rim;
    private readonly RectTransform place;
    private readonly OpeningRoom room;
    private readonly OpenedThing thing;
    private readonly OpeningCards cards;
    private readonly Label caption;
    private OpenedThing.Kind kind = OpenedThing.Kind.Of(ChestType.Chest1);
    private IReadOnlyList<GrantedReward> rewards = [];

    /// <summary>Time at which scraps of paper were last thrown, or 0, and the rarity that determines their number and colour.</summary>
    private (float Since, int Rarity) scraps;

    /// <summary>The routine that turns the most recent card and counts its reward.</summary>
    private Routine? opening;

    /// <summary>The card that the next click turns.</summary>
    private RewardCard? next;

    /// <summary>Number of cards that have been turned.</summary>
    private int turned;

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
        anywhere = root.Object.Add<ClickAnywhereButton>();
        anywhere.Clicked += Tap;
        root.Object.Add(new UIOnHardBack { Clicked = GoBack });

        content = new SceneObject("Content", root);
        paper = content.Add<Mask>();
        room = new SceneObject("Room", content.Rect.Stretch()).Add<OpeningRoom>();
        room.Rect.Stretch();
        Sheet = new SceneObject("Sheet", content.Rect).Rect;
        Sheet.Object.Add<PaperFrame>();
        new SceneObject("Scraps", Sheet).Add(new Sketch { Drawer = DrawScraps }).Rect.Stretch();

        thing = new SceneObject("Thing", Sheet).Add<OpenedThing>();
        rim = new SceneObject("Rim", Sheet).Add<Mask>();
        rim.Object.Rect.Pivot = new(0.5f, 0);
        rim.Object.Rect.SizeDelta = new(Style.W * 2, Style.H * 2);
        place = new SceneObject("Cards", rim.Object.Rect).Rect.Anchor(0.5f, 0);
        place.SizeDelta = default;
        cards = new(make.World, place, Sheet);

        caption = make.Text(Sheet, "lbl_taptocontinue", CaptionSize, make.World.Tone(1), SKTextAlign.Center);
        caption.Rect.Place(0, CaptionTop, Style.W, CaptionHeight);
        takeAll = make.Button(content.Rect, "lbl_takeall");
        takeAll.Rect.Pivot = new(1, 0);
        takeAll.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.Side, Style.Side);
        takeAll.Rect.SizeDelta = new(ButtonWidth, Style.Touch);
        takeAll.Clicked += TakeAll;
        foreach (var direction in new[] { Vector2.UnitX, -Vector2.UnitY }) anywhere.SetNeighbour(direction, takeAll);
        foreach (var direction in new[] { -Vector2.UnitX, Vector2.UnitY }) takeAll.SetNeighbour(direction, anywhere);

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
    protected IEnumerator Tapped
    {
        get
        {
            isTapped = false;
            while (!isTapped)
            {
                next?.IsPressed = anywhere.IsPressed;
                yield return null;
            }
        }
    }

    /// <summary>Sets what the popup shows when it opens.</summary>
    /// <param name="kind">Appearance of the chest or gift.</param>
    /// <param name="rewards">The contents, which have already been granted, in the order in which the cards are turned.</param>
    private protected void Init(OpenedThing.Kind kind, IReadOnlyList<GrantedReward> rewards)
    {
        this.kind = kind;
        this.rewards = rewards;
        thing.Show(kind, StandRadius + kind.Rarity * MorePerRarity);
        cards.Lay(rewards.Select(RewardFace.Of));
    }

    protected override void OnEnabled()
    {
        isTapped = false;
        isTakingAll = false;
        turned = 0;
        scraps = default;

        caption.Alpha = 0;
        takeAll.Object.SetActive(false);
        thing.Object.SetActive(true);
        thing.Rect.AnchoredPosition = new(0, StandFoot);
        thing.Rect.LocalScale = Vector3.One;

        paper.Hole = _ => room.Gap;
        content.SetActive(false);
        room.Begin(kind.Rarity);
        keys.Take(anywhere.Object, isWhole: true);
        StartRoutine(Open());
    }

    protected override void OnDisabled()
    {
        cards.Clear();
        if (IsLeaving) return;
        keys.GiveBack();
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
        paper.Hole = _ => room.Gap;
        room.Open(PaperSeconds, () => UiController.Close(page));
    }

    private protected void ClearCards()
    {
        cards.Clear();
        turned = 0;
    }

    /// <summary>Fills the room with the light of a rarity and throws scraps of paper into the air.</summary>
    private protected void LightUp(int rarity)
    {
        room.LightUp(rarity, CardLightSeconds);
        Throw(rarity);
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
        room.Close(PaperSeconds);
        yield return Wait.Seconds(PaperSeconds);

        paper.Hole = null;
        room.Prepare(kind.Rarity);
        SoundManager.PlaySound(kind.Sound);
        bool isLit = false;
        for (float time = 0; time < Rests; time += Time.Delta)
        {
            ShowOpening(time);
            if (time >= Lifts && !isLit)
            {
                isLit = true;
                room.LightUp(kind.Rarity, SheetSeconds);
                Throw(kind.Rarity);
            }
            yield return null;
        }
        ShowOpening(Rests);

        takeAll.Object.SetActive(true);
        StartRoutine(PaintAhead());
        for (int i = 0; i < rewards.Count; i++)
        {
            next = cards.Cards[i];
            yield return Tapped;
            next.IsPressed = false;
            if (i == 0) MoveAside();
            else SoundManager.PlaySound("ButtonClick");
            EndCounting();
            opening = StartRoutine(OpenCard(i));
            turned = i + 1;
        }

        next = null;
        yield return Tapped;
        TakeAll();
    }

    /// <summary>
    /// Paints the cards and the lit backgrounds in advance. Only one is painted at a time, so that the frame rate doesn't drop.
    /// </summary>
    private IEnumerator PaintAhead()
    {
        foreach (var card in cards.Cards)
        {
            cards.Prepare(card);
            yield return Wait.Frames(FramesToPaint);
            while (!room.Prepare(card.Face.Prize.Rank)) yield return null;
        }
    }

    /// <summary>Shows the chest or gift and the cards at a point in the opening animation.</summary>
    /// <param name="time">Time since the start of the animation, in seconds.</param>
    private void ShowOpening(float time)
    {
        thing.IsAwake = time > Wakes;
        thing.Rect.LocalAngle = time is > Shakes and < Lifts ? ShakeDegrees * MathF.Sin(time * ShakeSpeed) : 0;
        thing.Lift(GetProgress(Lifts, Opens));
        if (time < Opens) return;

        thing.Open(GetProgress(Opens, CardsOut));

        // The mask hides the cards below the rim. Moving their parent back keeps their positions relative to the centre of the popup.
        var rimPosition = new Vector2(0, StandFoot + thing.Rim);
        rim.Object.Rect.AnchoredPosition = rimPosition;
        place.AnchoredPosition = -rimPosition;
        rim.Enabled = time < CardsOut;
        cards.Fly(rimPosition, FanTop + kind.Rarity * MorePerRarity - rimPosition.Y, Ease.Out(GetProgress(Opens, CardsOut)));

        float GetProgress(float start, float end) => Math.Clamp((time - start) / (end - start), 0, 1);
    }

    private void MoveAside()
    {
        thing.Rect.MoveTo(new Vector2(0, AsideFoot), AsideSeconds);
        thing.Rect.ScaleTo(new(new Vector2(AsideRadius / thing.Radius), 1), AsideSeconds);
    }

    private IEnumerator OpenCard(int index)
    {
        var card = cards.Cards[index];
        var reward = rewards[index];
        int rarity = card.Face.Prize.Rank;

        SoundManager.PlaySound(OpeningCards.SoundOf(rarity));
        cards.Turn(index);
        yield return Wait.Seconds(FaceSeen);
        LightUp(rarity);
        yield return Wait.Seconds(CardCounts);

        if (reward.Instead is not null)
        {
            SoundManager.PlaySound("Duplicate");
            card.Count(CrumbleSeconds);
            yield return Wait.Seconds(CrumbleSeconds);
        }
        ExtraLayerUI.I.Count(reward, card.Transform.Position, hidesAfterwards: true);
        if (card.Face.Need == 0) yield break;

        card.Count(CountSeconds);
        for (float time = 0; time < CountSeconds; time += CountSoundGap)
        {
            SoundManager.PlaySound("ResIncrease");
            yield return Wait.Seconds(CountSoundGap);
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
        next = null;
        SoundManager.PlaySound("TakeAll");
        takeAll.Object.SetActive(false);
        anywhere.Select();

        if (!cards.Cards[0].Object.ActiveSelf) ShowOpening(Opens);
        rim.Enabled = false;
        room.GoDark(CardLightSeconds);
        thing.Rect.MoveTo(new Vector2(0, -Style.H), AsideSeconds, Ease.In, () => thing.Object.SetActive(false));
        cards.Spread();
        SetCaptionVisible(true);
        yield return Tapped;

        OnRewardsShown();
    }

    /// <summary>Skips the rest of the counting animations, because the player has moved on.</summary>
    private void EndCounting()
    {
        opening?.Stop();
        for (int i = 0; i < turned; i++) cards.Cards[i].Count(0);
        ExtraLayerUI.I.HideAllPanels();
    }

    private void Throw(int rarity) => scraps = (Time.Now, rarity);

    private void DrawScraps(SKCanvas canvas, Vector2 _)
    {
        if (scraps.Since == 0) return;
        using var p = new Paper(canvas, make.World);
        Vault.Scraps(p, OpeningRoom.Lamp, scraps.Rarity, Time.Now - scraps.Since);
    }
}
