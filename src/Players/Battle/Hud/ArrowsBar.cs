using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Arrow selection bar in the bottom corner on the archer's side. While it is closed, the other icons are stacked under the selected one.
/// The first click opens the bar, and the next one selects an arrow type.
/// </summary>
public sealed class ArrowsBar : Script
{
    private const float OpenTime = 0.2f, CloseTime = 0.15f, SlideTime = 0.25f;

    /// <summary>Maximum number of icons that peek out from under the selected one.</summary>
    private const int MaxPeekingIcons = 3;

    /// <summary>Visible width of each icon under the selected one, in canvas units.</summary>
    private const float PeekWidth = 9;

    private const float HopHeight = 16, HopTime = 0.25f;

    /// <summary>Delay between the hops of neighbouring icons, in seconds.</summary>
    private const float HopInterval = 0.05f;

    private readonly PlayerPanel panel;
    private readonly PaperControls make;
    private readonly bool isRight;
    private readonly RectTransform iconParent;
    private readonly List<ArrowIcon> icons = [];
    private Tween? hopTween;

    /// <param name="panel">The archer's panel.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="iconParent">Parent of the icons, positioned at the first icon's bottom corner nearest the side of the screen.</param>
    public ArrowsBar(PlayerPanel panel, PaperControls make, RectTransform iconParent)
    {
        (this.panel, this.make, this.iconParent) = (panel, make, iconParent);
        isRight = panel.Archer.Side == Side.Right;
        DamageHelper = new(panel.Archer);
        DamageHelper.SetArcContext(panel.Archer, ArcArrowDamage.AimMin, ArcArrowDamage.AimMax);
        Group = iconParent.Object.Add<CanvasGroup>();

        foreach (var type in ConfigProvider.GetCloudArrowConfig().ArrowTypes)
        {
            if (panel.Archer.ArrowStacks.TryGetValue(type.ArrowType, out var stack)) icons.Add(AddIcon(stack));
        }

        iconParent.AnchoredPosition = HiddenPosition;
        Arrange(0);
    }

    public ArrowsBarDamageHelper DamageHelper { get; }

    /// <summary>Canvas group of the whole bar. Making it non-interactable also blocks arrow selection by keyboard and gamepad.</summary>
    public CanvasGroup Group { get; }

    public bool IsShown { get; private set; }

    /// <summary>Whether the icons are spread out for the player to choose from.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Whether the bar stays open if the player clicks elsewhere. Set when the selected arrow type has run out.</summary>
    public bool IsPinned { get; private set; }

    /// <summary>Whether the bar is opening or closing.</summary>
    public bool IsAnimating { get; private set; }

    /// <summary>Whether one of the icons has the focus frame for keyboard and gamepad navigation.</summary>
    public bool HasFrame => icons.Exists(static icon => icon.IsFramed);

    /// <summary>Centre of the selected icon, in canvas world space.</summary>
    public Vector3 SelectedIconPosition => Selected.Position;

    public Button SelectedIconButton => Selected.Button;

    /// <summary>Centre of the first unselected icon, in canvas world space.</summary>
    public Vector3 FirstIconPosition => UnselectedIcons[0].Position;

    /// <summary>Button of the first unselected icon.</summary>
    public Button FirstIconButton => UnselectedIcons[0].Button;

    internal Archer Archer => panel.Archer;

    private bool CanChoose => IsShown && Group.Interactable;

    private ArrowIcon Selected => Find(Archer.CurrentArrowhead)!;

    private List<ArrowIcon> UnselectedIcons => icons.FindAll(static icon => !icon.IsSelected);

    private static Vector2 HiddenPosition => new(0, -2 * Hud.SlotSize);

    public void ShowArrows()
    {
        if (IsShown) return;
        IsShown = true;
        Arrange(0);
        iconParent.MoveTo(default, SlideTime);

        // Zooming out closes the bar, even if the player still has to replace an arrow type that has run out.
        if (!Archer.HasArrows(Archer.CurrentArrowhead))
            Open(pinned: true);
    }

    public void HideArrows()
    {
        if (!IsShown) return;
        IsShown = false;
        Close();
        iconParent.MoveTo(HiddenPosition, SlideTime, Ease.In);
    }

    /// <summary>Opens the bar by spreading out its icons. Does nothing if there is only one arrow type.</summary>
    /// <param name="pinned">Whether the bar stays open if the player clicks elsewhere.</param>
    public void Open(bool pinned)
    {
        if (icons.Count < 2) return;
        IsPinned = pinned;
        SetOpen(open: true, OpenTime);
    }

    public void Close()
    {
        foreach (var icon in icons) icon.IsFramed = false;
        if (IsOpen) SetOpen(open: false, CloseTime);
    }

    /// <summary>Called when an icon is clicked. Opens the bar, or selects the icon's arrow type if the bar is already open.</summary>
    public void OnArrowClick(ArrowIcon icon)
    {
        if (!IsShown || IsAnimating) return;
        if (!IsOpen)
        {
            Open(pinned: false);
            return;
        }
        Select(icon);
        Close();
    }

    /// <summary>Called when the player presses the key that toggles the bar. A pinned bar is unpinned instead of closed.</summary>
    public void OnButtonClick()
    {
        if (!CanChoose) return;
        if (!IsOpen || IsPinned) Open(pinned: false);
        else Close();
    }

    /// <summary>Called when the player clicks outside the HUD controls. Closes the bar unless it is pinned.</summary>
    public void OnEmptyClick()
    {
        if (IsOpen && !IsAnimating && !IsPinned) Close();
    }

    /// <summary>Prompts the player to choose another arrow type. Called when they try to aim with one that has run out.</summary>
    public void AskForArrow()
    {
        if (!CanChoose || IsAnimating || hopTween is { IsRunning: true }) return;
        SoundManager.PlaySound("ArrowPlacingFailed");
        if (IsOpen) Hop();
        else Open(pinned: true);
    }

    /// <summary>Moves the focus frame to the next unselected arrow. Wraps around at both ends.</summary>
    /// <param name="step">1 moves towards the first arrow, -1 away from it.</param>
    public void MoveFrame(int step)
    {
        if (!IsOpen || !CanChoose) return;

        var others = UnselectedIcons;
        int framed = others.FindIndex(static icon => icon.IsFramed);

        int next;
        if (framed >= 0) next = (framed - step + others.Count) % others.Count;
        else next = step > 0 ? others.Count - 1 : 0;

        for (int i = 0; i < others.Count; i++) others[i].IsFramed = i == next;
    }

    /// <summary>Selects the arrow with the focus frame, if there is one, and closes the bar.</summary>
    public void OnSubmit()
    {
        if (!IsOpen || !CanChoose) return;
        if (icons.Find(static icon => icon.IsFramed) is { } framed) Select(framed);
        Close();
    }

    /// <summary>Adds an icon for an arrow type, or updates the existing icon.</summary>
    public void AddArrowType(ArrowTypeLevel stack)
    {
        if (Find(stack.ArrowType) is { } known) known.RefreshAmount();
        else icons.Add(AddIcon(stack));
        Arrange(0);
    }

    public void RefreshDamageText(ArrowheadType type) => Find(type)?.RefreshDamageText();

    public void RefreshSelectedAmount() => Selected.RefreshAmount();

    public void SetSelectedIconAlpha(float alpha) => Selected.ArrowOpacity = alpha;

    public void LockSelectedIcon(bool locked) => Selected.SetLocked(locked);

    /// <summary>Moves the bar left and down by the given distance, in canvas units.</summary>
    public void Offset(Vector2 delta) => iconParent.Parent!.LocalPosition -= new Vector3(delta, 0);

    protected override void OnCreated()
    {
        var turns = TurnController.I;
        Listen(() => turns.TurnTimedOut += OnTurnTimedOut, () => turns.TurnTimedOut -= OnTurnTimedOut);
    }

    private void OnTurnTimedOut(Location shooter) => Close();

    private ArrowIcon? Find(ArrowheadType type) => icons.Find(icon => icon.Kind == type);

    private ArrowIcon AddIcon(ArrowTypeLevel stack)
    {
        var card = new SceneObject($"{stack.ArrowType}", iconParent).Rect;
        card.Pivot = new(isRight ? 1 : 0, 0);
        return card.Object.Add(new ArrowIcon(this, stack, make, card));
    }

    /// <summary>
    /// Selects an arrow type, then removes the icons of types that have run out. The order matters, because the previous type may be one of
    /// them.
    /// </summary>
    private void Select(ArrowIcon icon)
    {
        Archer.Notifier.ChangeArrow(icon.Kind);

        foreach (var empty in icons.FindAll(other => other != icon && !Archer.HasArrows(other.Kind)))
        {
            icons.Remove(empty);
            empty.Object.Destroy();
        }
    }

    private void SetOpen(bool open, float seconds)
    {
        StopAllRoutines();
        IsOpen = open;
        IsAnimating = true;
        Arrange(seconds);
        RunDelayed(seconds, () => IsAnimating = false);
    }

    /// <summary>Makes the unselected icons hop one after the other, starting with the first.</summary>
    private void Hop()
    {
        var others = UnselectedIcons;
        float duration = HopTime + HopInterval * (others.Count - 1);
        hopTween = this.Tween(0, duration, duration, time =>
        {
            for (int i = 0; i < others.Count; i++)
            {
                var card = others[i].Object.Rect;
                float progress = ((time - HopInterval * i) / HopTime).Saturate();
                card.AnchoredPosition = card.AnchoredPosition with { Y = HopHeight * MathF.Sin(MathF.PI * progress) };
            }
        }, Ease.Linear);
    }

    /// <summary>Animates the icons to their positions: in a row if the bar is open, otherwise stacked under the selected icon.</summary>
    private void Arrange(float seconds)
    {
        hopTween?.Stop();
        foreach (var icon in Enumerable.Reverse(icons)) icon.Transform.BringToFront();

        int coveredIcons = 0;
        for (int i = 0; i < icons.Count; i++)
        {
            var icon = icons[i];
            bool isSelected = icon.IsSelected;
            float x = 0;
            if (IsOpen) x = i * IconSpacing;
            else if (!isSelected) x = Math.Min(++coveredIcons, MaxPeekingIcons) * PeekWidth;
            icon.Object.Rect.MoveTo(new(isRight ? -x : x, isSelected ? Hud.SlotRise : 0), seconds);
            icon.SetCovered(!IsOpen && !isSelected);
        }

        Selected.Transform.BringToFront();
    }

    /// <summary>Distance from one icon to the next while the bar is open, in canvas units. If space is tight, the icons overlap.</summary>
    private float IconSpacing => MathF.Min(Hud.SlotSpacing, (panel.Object.Rect.Width - 2 * Style.SideMargin) / icons.Count);
}
