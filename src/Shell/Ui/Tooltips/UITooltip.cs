using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>A card with a tail that points at the element it explains. Follows the element when it moves.</summary>
[StepOrder(1002)]                                           // after layout groups and scroll views have moved the element
public sealed class UITooltip : UIScript
{
    private const string ShowTrigger = "Show", HideTrigger = "Hide";

    private readonly RectTransform layer, card, target;
    private readonly UITooltipSpot spot;
    private Animator animator = null!;
    private TooltipLayout layout;

    private UITooltip(RectTransform layer, RectTransform card, UITooltipSpot spot, TooltipCloseMode mode, RectTransform target) =>
        (this.layer, this.card, this.spot, ClosingType, this.target) = (layer, card, spot, mode, target);

    public TooltipCloseMode ClosingType { get; }

    /// <summary>Tip of the tail, relative to the top left corner of the card, with y pointing down.</summary>
    private Vector2 TailTip => new(layout.TailTip.X - layout.Card.Left, layout.Card.Top - layout.TailTip.Y);

    /// <summary>Creates a tooltip and shows it.</summary>
    /// <param name="layer">Parent of the tooltip. The card always lies within its rectangle.</param>
    /// <param name="spot">Provides the content and the appearance.</param>
    /// <param name="mode">How the tooltip is closed.</param>
    /// <param name="timer">Time until the tooltip closes, in seconds. Only used with <see cref="TooltipCloseMode.Timer"/>.</param>
    /// <param name="target">Element that the tooltip points at.</param>
    /// <param name="args">Arguments for the content.</param>
    internal static UITooltip Build(RectTransform layer, UITooltipSpot spot, TooltipCloseMode mode, float timer, RectTransform target, object[] args)
    {
        var root = new SceneObject($"Tooltip {spot.Id}", layer);
        root.Rect.SizeDelta = default;
        root.Rect.Anchor(0, 0);

        UITooltip? tooltip = null;
        var make = new PageMaker(UIManager.I.World);
        var cardPainting = make.Paper.Paint(
            root.Rect, "Card", () => tooltip!.TailTip,
            static (p, s, tail) => CardParts.TipCard(p, new(0, 0, s.X, s.Y), new(tail.X, tail.Y)), overhang: 80);
        cardPainting.Rect.Pivot = default;
        cardPainting.Object.Add(new VerticalLayout { Padding = new(28, 16, 28, 20), Spacing = 4 });
        cardPainting.Object.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });
        spot.Content(make, cardPainting.Rect, args);

        tooltip = root.Add(new UITooltip(layer, cardPainting.Rect, spot, mode, target));
        tooltip.Show(timer);
        return tooltip;
    }

    internal bool Overlaps(UITooltip other) => layout.Card.Overlaps(other.layout.Card);

    /// <summary>Closes the tooltip with an animation.</summary>
    public void Close()
    {
        StopAllRoutines();
        animator.Ended += _ => Object.Destroy();
        animator.SetTrigger(HideTrigger);
    }

    public void CloseImmediately() => Object.Destroy();

    protected override void OnLateFrame() => Arrange();

    private void Show(float timer)
    {
        LayoutGroup.RebuildNow(card);
        Arrange();
        animator = PaperMotion.Tip(Object.Rect, ShowTrigger, HideTrigger);
        animator.SetTrigger(ShowTrigger);
        if (ClosingType == TooltipCloseMode.Timer && timer > 0) RunDelayed(timer, spot.Close);
    }

    private void Arrange()
    {
        if (target.Object is { IsDestroyed: true } or { IsActive: false }) return;

        var corner = new Vector2(layer.Rect.Left, layer.Rect.Bottom);
        var targetRect = target.GetWorldRect();
        Vector2 bottomLeft = ToLayer(targetRect.Left, targetRect.Bottom), topRight = ToLayer(targetRect.Right, targetRect.Top);
        layout = TooltipLayout.Find(
            new(0, 0, layer.Width, layer.Height), Area.Between(bottomLeft, topRight),
            card.Size, spot.Direction, spot.TailPosition, spot.TailLength);
        Object.Rect.AnchoredPosition = layout.TailTip;
        card.Anchor(0, 0).AnchoredPosition = new Vector2(layout.Card.Left, layout.Card.Bottom) - layout.TailTip;

        Vector2 ToLayer(float x, float y)
        {
            var position = layer.ToLocal(new(x, y, 0));
            return new Vector2(position.X, position.Y) - corner;
        }
    }
}
