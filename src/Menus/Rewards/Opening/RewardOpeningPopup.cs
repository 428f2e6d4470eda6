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
/// A chest or a gift is opened: it wakes and shakes, light breaks out, and cards fly up that are turned one by one. All that is in it was booked before, so it only
/// shows. A click anywhere goes on; "Take all" and Escape go to the end.
/// </summary>
public abstract class RewardOpeningPopup : UIScript
{
    private const float PaperSeconds = 0.3f;

    /// <summary>When it happens, in seconds since the room was there.</summary>
    private const float Wakes = 0.1f, Shakes = 0.25f, Lifts = 0.5f, Opens = 0.65f, CardsOut = 1.15f, Rests = 1.5f;

    private const float ShakeDegrees = 5, ShakeSpeed = 60, SheetSeconds = 0.15f;
    private const float StandRadius = 206, StandFoot = -470, FanTop = 275, AsideRadius = 138, AsideFoot = -560, AsideSeconds = 0.35f, MorePerRarity = 10;

    /// <summary>Of a card: until its face is seen and lights the room, and until what it brings is counted.</summary>
    private const float FaceSeen = 0.16f, CardLightSeconds = 0.06f, CardCounts = 0.5f, CountSeconds = 0.8f, CrumbleSeconds = 0.5f, CountSoundGap = 0.13f;

    private const int FramesToPaint = 3;
    private const float ButtonWidth = 240, CaptionTop = 1010, CaptionHeight = 48, CaptionSize = 28, FadeSeconds = 0.15f;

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
    private (float Since, int Rarity) scraps;
    private Routine? opening;
    private RewardCard? next;
    private int turned;
    private bool isTapped, isTakingAll;

    protected RewardOpeningPopup(UiController pages, string page)
    {
        this.page = page;
        var root = new SceneObject(page, pages.Object.Rect).Rect.Stretch();
        // On a canvas of its own, so that nothing below it has to be drawn.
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
        foreach (var way in new[] { Vector2.UnitX, -Vector2.UnitY }) anywhere.SetNeighbour(way, takeAll);
        foreach (var way in new[] { -Vector2.UnitX, Vector2.UnitY }) takeAll.SetNeighbour(way, anywhere);
        pages.AddPage(page, root.Object.Add<UiPanel>(), isPopup: true);
        root.Object.SetActive(false);
        root.Object.Add(this);
    }

    /// <summary>The player has seen it all.</summary>
    public event Action? Closed;

    /// <summary>Of the size of a drawing.</summary>
    private protected RectTransform Sheet { get; }

    private protected static PageMaker Make => make;

    /// <summary>Waits for the next click.</summary>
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

    /// <param name="rewards">What is in it, booked; in the order in which the cards are turned.</param>
    private protected void Init(OpenedThing.Kind kind, IReadOnlyList<GrantedReward> rewards)
    {
        (this.kind, this.rewards) = (kind, rewards);
        thing.Show(kind, StandRadius + kind.Rarity * MorePerRarity);
        cards.Lay(rewards.Select(RewardFace.Of));
    }

    protected override void OnEnabled()
    {
        (isTapped, isTakingAll, turned, scraps) = (false, false, 0, default);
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

    /// <summary>All cards have been seen.</summary>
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

    /// <summary>The room takes the light of a card.</summary>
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
        while (!room.IsReady) yield return null;            // other threads paint it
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

    /// <summary>One thing after the other, so that frames have processors left.</summary>
    private IEnumerator PaintAhead()
    {
        foreach (var card in cards.Cards)
        {
            cards.Prepare(card);
            yield return Wait.Frames(FramesToPaint);
            while (!room.Prepare(card.Face.Prize.Rank)) yield return null;
        }
    }

    /// <summary>So many seconds after the room was there.</summary>
    private void ShowOpening(float time)
    {
        thing.IsAwake = time > Wakes;
        thing.Rect.LocalAngle = time is > Shakes and < Lifts ? ShakeDegrees * MathF.Sin(time * ShakeSpeed) : 0;
        thing.Lift(Way(Lifts, Opens));
        if (time < Opens) return;
        thing.Open(Way(Opens, CardsOut));
        // They come from behind the rim.
        var way = new Vector2(0, StandFoot + thing.Rim);
        (rim.Object.Rect.AnchoredPosition, place.AnchoredPosition) = (way, -way);
        rim.Enabled = time < CardsOut;
        cards.Fly(way, FanTop + kind.Rarity * MorePerRarity - way.Y, Ease.Out(Way(Opens, CardsOut)));

        float Way(float from, float to) => Math.Clamp((time - from) / (to - from), 0, 1);
    }

    private void MoveAside()
    {
        thing.Rect.MoveTo(new Vector2(0, AsideFoot), AsideSeconds);
        thing.Rect.ScaleTo(new(new Vector2(AsideRadius / thing.Radius), 1), AsideSeconds);
    }

    private IEnumerator OpenCard(int index)
    {
        var (card, reward) = (cards.Cards[index], rewards[index]);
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

    /// <summary>Who goes on doesn't wait for the card that was turned last.</summary>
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
        using var paper = new Paper(canvas, make.World);
        Vault.Scraps(paper, OpeningRoom.Lamp, scraps.Rarity, Time.Now - scraps.Since);
    }
}
