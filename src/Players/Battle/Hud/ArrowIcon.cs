using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Slot for one arrow type in the arrow bar. Shows the arrow, its damage and how many are left.</summary>
public sealed class ArrowIcon : Script
{
    private const float DamageFontSize = 20, MinDamageFontSize = 12, AmountFontSize = 20;

    /// <summary>Line width of the focus frame for keyboard and gamepad navigation, in canvas units.</summary>
    private const float FrameWidth = 5;

    /// <summary>
    /// Maximum width of a damage number drawn over the arrow, in canvas units. Wider ones are drawn on a dark strip below the arrow.
    /// </summary>
    private const float MaxTextWidthOnArrow = 34;

    private readonly ArrowsBar bar;
    private readonly ArrowTypeLevel stack;
    private readonly Painting badge;
    private readonly Label damage;
    private readonly CanvasGroup group;

    /// <param name="bar">The arrow bar that contains the icon.</param>
    /// <param name="stack">The archer's supply of this arrow type.</param>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="card">Rectangle of the icon's own object.</param>
    public ArrowIcon(ArrowsBar bar, ArrowTypeLevel stack, PaperControls make, RectTransform card)
    {
        (this.bar, this.stack) = (bar, stack);
        card.SizeDelta = new(Hud.SlotSize);

        var face = make.Paint(
            card, "Face",
            () => new Face(Kind, (int)stack.GetArrowTypeConfig().ArrowRarity - 1, IsSelected, IsFramed, HasTextStrip, ArrowOpacity),
            Paint, overhang: 30);
        face.IsPointerTarget = true;
        face.Rect.Stretch();

        Button = card.Object.Add(new Button { IsNavigable = false, IgnoresSecondClick = true, IgnoresStrayClicks = true });
        Button.Clicked += () => bar.OnArrowClick(this);
        card.Object.Add<ClickSound>();
        group = card.Object.Add<CanvasGroup>();

        damage = make.Text(card, "", DamageFontSize, make.World.Tone(0), align: SKTextAlign.Right);
        damage.Style = damage.Style with { OutlineWidth = 3, OutlineColor = make.World.Tone(6.6f) };          // keeps the text readable on the arrow's feathers
        damage.MinFontSize = MinDamageFontSize;
        damage.Wraps = false;
        damage.Rect.Place(12, 54, Hud.SlotSize - 24, 22);

        badge = make.Paint(card, "Amount", () => stack.GetAmount(), PaintAmount);
        badge.Rect.Place(Hud.SlotSize - 30, -14, 44, 32);
    }

    public ArrowheadType Kind => stack.ArrowType;

    /// <summary>Centre of the icon, in canvas world space.</summary>
    public Vector3 Position => Transform.ToWorld(new(Object.Rect.Rect.Center, 0));

    public Button Button { get; }

    /// <summary>Opacity of the arrow and its damage number, from 0 to 1. Below 1, the slot looks disabled.</summary>
    public float ArrowOpacity
    {
        get;
        set => damage.Alpha = field = value;
    } = 1;

    /// <summary>Whether this is the archer's selected arrow type.</summary>
    public bool IsSelected => bar.Archer.CurrentArrowhead == Kind;

    /// <summary>
    /// Whether this icon has the focus frame for keyboard and gamepad navigation. The confirm key selects the framed arrow.
    /// </summary>
    public bool IsFramed { get; set; }

    private bool HasTextStrip => damage.PreferredWidth > MaxTextWidthOnArrow;

    /// <summary>Sets whether the selected icon covers this one. A covered icon hides its arrow count and can't be clicked.</summary>
    public void SetCovered(bool covered)
    {
        badge.Object.SetActive(!covered);
        group.BlocksPointer = !covered;
    }

    public void RefreshDamageText() => damage.Text = bar.DamageHelper.GetDamageText(Kind);

    /// <summary>Updates the arrow count, and disables the icon if there are no arrows left.</summary>
    public void RefreshAmount()
    {
        Button.Interactable = stack.GetAmount() != 0;
        if (Button.Interactable) ArrowOpacity = 1;
    }

    /// <summary>Disables or re-enables the icon. It stays disabled if there are no arrows left.</summary>
    public void SetLocked(bool locked)
    {
        if (stack.GetAmount() != 0) Button.Interactable = !locked;
    }

    protected override void OnCreated()
    {
        RefreshDamageText();
        RefreshAmount();
    }

    private static void Paint(Paper p, Vector2 size, Face now)
    {
        Hud.Slot(p, 0, now.IsSelected ? Hud.SlotRise : 0, (ArrowKind)now.Kind, now.Rarity, now.IsSelected, now.HasTextStrip, now.ArrowOpacity);
        if (now.IsFramed) p.Outline(Style.Gold, FrameWidth, Shape.Box(-5, -5, size.X + 10, size.Y + 10, 22));
    }

    /// <summary>Draws the number of arrows left, or the infinity sign if the amount is negative.</summary>
    private static void PaintAmount(Paper p, Vector2 size, int amount)
    {
        SKPoint center = new(size.X / 2, size.Y / 2);
        if (amount < 0) CardParts.IconBadge(p, center, Icon.Infinity, AmountFontSize);
        else CardParts.Badge(p, center, $"{amount}", AmountFontSize);
    }

    private readonly record struct Face(ArrowheadType Kind, int Rarity, bool IsSelected, bool IsFramed, bool HasTextStrip, float ArrowOpacity);
}
