using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The card of one kind of arrow: how it looks, how much it hurts, how many are left.</summary>
public sealed class ArrowIcon : Script
{
    private const float DamageSize = 20, SmallestDamageSize = 12, FrameWidth = 5;

    /// <summary>A text that is wider would run across the feathers: it gets a floor of its own.</summary>
    private const float WidestOnArrow = 34;

    private readonly ArrowsBar bar;
    private readonly ArrowTypeLevel stack;
    private readonly Painting badge;
    private readonly Label damage;
    private readonly CanvasGroup group;

    /// <param name="bar">Its own.</param>
    /// <param name="stack">The arrows.</param>
    /// <param name="make">Of the battle's world.</param>
    /// <param name="card">Its rectangle.</param>
    public ArrowIcon(ArrowsBar bar, ArrowTypeLevel stack, PaperControls make, RectTransform card)
    {
        (this.bar, this.stack) = (bar, stack);
        card.SizeDelta = new(Hud.SlotSize);
        var face = make.Paint(
            card, "Face", () => new Face(Kind, (int)stack.GetArrowTypeConfig().ArrowRarity - 1, IsSelected, IsFramed, HasFloor, Strength), Paint, overhang: 30);
        face.IsTarget = true;
        face.Rect.Stretch();
        Button = card.Object.Add(new Button { IsNavigable = false, IsSwitch = true, IgnoresStrays = true });
        Button.Clicked += () => bar.OnArrowClick(this);
        card.Object.Add<ClickSound>();
        group = card.Object.Add<CanvasGroup>();
        damage = make.Text(card, "", DamageSize, make.World.Tone(0), align: SKTextAlign.Right);
        damage.Style = damage.Style with { Outline = 3, OutlineColor = make.World.Tone(6.6f) };          // it lies on the feathers
        damage.MinFontSize = SmallestDamageSize;
        damage.Wraps = false;
        damage.Rect.Place(12, 54, Hud.SlotSize - 24, 22);
        badge = make.Paint(card, "Amount", () => stack.GetAmount(), static (p, s, amount) => CardParts.Badge(p, new(s.X / 2, s.Y / 2), $"{amount}", 20));
        badge.Rect.Place(Hud.SlotSize - 30, -14, 44, 32);
    }

    public ArrowheadType Kind => stack.ArrowType;

    /// <summary>Of its middle, in the world of canvases.</summary>
    public Vector3 Position => Transform.ToWorld(new(Object.Rect.Rect.Center, 0));

    public Button Button { get; }

    /// <summary>How much of the arrow is seen, 0 to 1. Less than all of it, and the card is off: flat, but as thick as ever.</summary>
    public float Strength
    {
        get;
        set => damage.Alpha = field = value;
    } = 1;

    /// <summary>It is on the bow, or will be; its card lies highest.</summary>
    public bool IsSelected => bar.Archer.CurrentArrowhead == Kind;

    /// <summary>Keys would take it.</summary>
    public bool IsFramed { get; set; }

    private bool HasFloor => damage.PreferredWidth > WidestOnArrow;

    /// <summary>It lies under the selected one: nothing is said on it.</summary>
    public void SetCovered(bool covered)
    {
        badge.Object.SetActive(!covered);
        group.BlocksPointer = !covered;
    }

    public void RefreshDamageText() => damage.Text = bar.DamageHelper.GetDamageText(Kind);

    /// <summary>How many are left.</summary>
    public void RefreshAmount()
    {
        badge.Enabled = !stack.IsUnlimited();
        Button.Interactable = stack.GetAmount() != 0;
        if (Button.Interactable) Strength = 1;
    }

    /// <summary>One that is used up stays off.</summary>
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
        Hud.Slot(p, 0, now.IsSelected ? Hud.SlotRise : 0, (ArrowKind)now.Kind, now.Rarity, now.IsSelected, now.HasFloor, now.Strength);
        if (now.IsFramed) p.Outline(Style.Gold, FrameWidth, Shape.Box(-5, -5, size.X + 10, size.Y + 10, 22));
    }

    private readonly record struct Face(ArrowheadType Kind, int Rarity, bool IsSelected, bool IsFramed, bool HasFloor, float Strength);
}
