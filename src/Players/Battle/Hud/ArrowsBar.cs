using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// The arrows that a player can choose from, in the corner below his archer. Closed, they lie under the selected one; a click on it spreads them out, the next
/// one selects.
/// </summary>
public sealed class ArrowsBar : Script
{
    private const float OpenTime = 0.2f, CloseTime = 0.15f, SlideTime = 0.25f;

    /// <summary>Cards under the selected one that can still be seen, and how far each looks out.</summary>
    private const int Peeking = 3;

    private const float PeekStep = 9;

    /// <summary>How high a card hops and for how long, and how much later the next one does.</summary>
    private const float HopHeight = 16, HopTime = 0.25f, HopLag = 0.05f;

    private readonly PlayerPanel panel;
    private readonly PaperControls make;
    private readonly bool right;
    private readonly RectTransform place;
    private readonly List<ArrowIcon> icons = [];
    private Tween? hop;

    /// <param name="panel">Its archer's.</param>
    /// <param name="make">Of the battle's world.</param>
    /// <param name="place">A rectangle of no size in the lower corner, where the first card stands.</param>
    public ArrowsBar(PlayerPanel panel, PaperControls make, RectTransform place)
    {
        (this.panel, this.make, this.place) = (panel, make, place);
        right = panel.Archer.Side == Side.Right;
        DamageHelper = new(panel.Archer);
        DamageHelper.SetArcContext(panel.Archer, ArcArrowDamage.AimMin, ArcArrowDamage.AimMax);
        Group = place.Object.Add<CanvasGroup>();
        foreach (var type in ConfigProvider.GetCloudArrowConfig().ArrowTypes)
            if (panel.Archer.ArrowStacks.TryGetValue(type.ArrowType, out var stack)) icons.Add(AddIcon(stack));
        place.AnchoredPosition = Hidden;
        Arrange(0);
    }

    public ArrowsBarDamageHelper DamageHelper { get; }

    /// <summary>Not interactable, no key chooses an arrow either.</summary>
    public CanvasGroup Group { get; }

    public bool IsShown { get; private set; }

    public bool IsOpen { get; private set; }

    /// <summary>It stays open until an arrow is chosen.</summary>
    public bool IsPinned { get; private set; }

    public bool IsAnimating { get; private set; }

    /// <summary>Keys have come to one of those that aren't selected.</summary>
    public bool HasFrame => icons.Exists(static icon => icon.IsFramed);

    /// <summary>The middle of the card, in the world of canvases.</summary>
    public Vector3 SelectedIconPosition => Selected.Position;

    public Button SelectedIconButton => Selected.Button;

    /// <summary>Of the first that isn't selected.</summary>
    public Vector3 FirstIconPosition => Others[0].Position;

    public Button FirstIconButton => Others[0].Button;

    internal Archer Archer => panel.Archer;

    private bool CanChoose => IsShown && Group.Interactable;

    private ArrowIcon Selected => Find(Archer.CurrentArrowhead)!;

    private List<ArrowIcon> Others => icons.FindAll(static icon => !icon.IsSelected);

    private static Vector2 Hidden => new(0, -2 * Hud.SlotSize);

    public void ShowArrows()
    {
        if (IsShown) return;
        IsShown = true;
        Arrange(0);
        place.MoveTo(default, SlideTime);
        if (!Archer.HasArrows(Archer.CurrentArrowhead)) Open(pinned: true);         // he may have looked round before he chose
    }

    public void HideArrows()
    {
        if (!IsShown) return;
        IsShown = false;
        Close();
        place.MoveTo(Hidden, SlideTime, Ease.In);
    }

    public void Open(bool pinned)
    {
        if (icons.Count < 2) return;
        IsPinned = pinned;
        Move(open: true, OpenTime);
    }

    public void Close()
    {
        foreach (var icon in icons) icon.IsFramed = false;
        if (IsOpen) Move(open: false, CloseTime);
    }

    /// <summary>A click on a card.</summary>
    public void OnArrowClick(ArrowIcon icon)
    {
        if (IsAnimating) return;
        if (!IsOpen)
        {
            Open(pinned: false);
            return;
        }
        Select(icon);
        Close();
    }

    /// <summary>The key that opens and closes it.</summary>
    public void OnButtonClick()
    {
        if (!CanChoose) return;
        if (!IsOpen || IsPinned) Open(pinned: false);
        else Close();
    }

    /// <summary>The player has touched the battle itself.</summary>
    public void OnEmptyClick()
    {
        if (IsOpen && !IsAnimating && !IsPinned) Close();
    }

    /// <summary>The player wants to aim, but has used up the selected kind: those that he can take instead make themselves noticed.</summary>
    public void AskForArrow()
    {
        if (!CanChoose || IsAnimating || hop is { IsRunning: true }) return;
        SoundManager.PlaySound("ArrowPlacingFailed");
        if (IsOpen) Hop();
        else Open(pinned: true);
    }

    /// <summary>Moves the frame among those that aren't selected.</summary>
    /// <param name="step">1 towards the first, -1 away from it, round and round.</param>
    public void MoveFrame(int step)
    {
        if (!IsOpen || !CanChoose) return;
        var others = Others;
        int framed = others.FindIndex(static icon => icon.IsFramed);
        int next = framed < 0 ? (step > 0 ? others.Count - 1 : 0) : (framed - step + others.Count) % others.Count;
        for (int i = 0; i < others.Count; i++) others[i].IsFramed = i == next;
    }

    /// <summary>Selects the framed one.</summary>
    public void OnSubmit()
    {
        if (!IsOpen || !CanChoose) return;
        if (icons.Find(static icon => icon.IsFramed) is { } framed) Select(framed);
        Close();
    }

    /// <summary>He has got arrows.</summary>
    public void AddArrowType(ArrowTypeLevel stack)
    {
        if (Find(stack.ArrowType) is { } known) known.RefreshAmount();
        else icons.Add(AddIcon(stack));
        Arrange(0);
    }

    public void RefreshDamageText(ArrowheadType type) => Find(type)?.RefreshDamageText();

    public void RefreshSelectedAmount() => Selected.RefreshAmount();

    public void SetSelectedIconAlpha(float alpha) => Selected.Strength = alpha;

    public void LockSelectedIcon(bool locked) => Selected.SetLocked(locked);

    /// <summary>He is one of several on his side: each bar lies above the other.</summary>
    public void Offset(Vector2 delta) => place.Parent!.LocalPosition -= new Vector3(delta, 0);

    protected override void OnCreated()
    {
        var turns = TurnController.I;
        Listen(() => turns.TurnTimedOut += OnTurnTimedOut, () => turns.TurnTimedOut -= OnTurnTimedOut);
    }

    private void OnTurnTimedOut(Location shooter) => Close();

    private ArrowIcon? Find(ArrowheadType type) => icons.Find(icon => icon.Kind == type);

    private ArrowIcon AddIcon(ArrowTypeLevel stack)
    {
        var card = new SceneObject($"{stack.ArrowType}", place).Rect;
        card.Pivot = new(right ? 1 : 0, 0);
        return card.Object.Add(new ArrowIcon(this, stack, make, card));
    }

    /// <summary>Those that are used up go; the one on the bow may be among them, so it is changed first.</summary>
    private void Select(ArrowIcon icon)
    {
        Archer.Notifier.ChangeArrow(icon.Kind);
        foreach (var empty in icons.FindAll(other => other != icon && !Archer.HasArrows(other.Kind)))
        {
            icons.Remove(empty);
            empty.Object.Destroy();
        }
    }

    private void Move(bool open, float seconds)
    {
        StopAllRoutines();
        (IsOpen, IsAnimating) = (open, true);
        Arrange(seconds);
        RunDelayed(seconds, () => IsAnimating = false);
    }

    /// <summary>One after the other, from the edge of the screen on.</summary>
    private void Hop()
    {
        var others = Others;
        float length = HopTime + HopLag * (others.Count - 1);
        hop = this.Tween(0, length, length, time =>
        {
            for (int i = 0; i < others.Count; i++)
            {
                var card = others[i].Object.Rect;
                card.AnchoredPosition = card.AnchoredPosition with { Y = HopHeight * MathF.Sin(MathF.PI * ((time - HopLag * i) / HopTime).Saturate()) };
            }
        }, Ease.Linear);
    }

    /// <summary>Open, each kind has its place in the row, and the selected one lies higher. Closed, they look out from under it.</summary>
    private void Arrange(float seconds)
    {
        hop?.Stop();
        int under = 0;
        foreach (var icon in Enumerable.Reverse(icons)) icon.Transform.BringToFront();
        for (int i = 0; i < icons.Count; i++)
        {
            var icon = icons[i];
            bool isSelected = icon.IsSelected;
            float x = IsOpen ? i * Step : isSelected ? 0 : Math.Min(++under, Peeking) * PeekStep;
            icon.Object.Rect.MoveTo(new(right ? -x : x, isSelected ? Hud.SlotRise : 0), seconds);
            icon.SetCovered(!IsOpen && !isSelected);
        }
        Selected.Transform.BringToFront();
    }

    /// <summary>From one card to the next; they overlap if there are more than there is room for.</summary>
    private float Step => MathF.Min(Hud.SlotStep, (panel.Object.Rect.Width - 2 * Style.Side) / icons.Count);
}
