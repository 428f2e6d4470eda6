using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Defines the content and appearance of a UI object's tooltip. To show the tooltip, pass <see cref="Id"/> to the
/// <see cref="UITooltipManager"/>.
/// </summary>
public sealed class UITooltipSpot : UIScript
{
    private static readonly IDCounter idCounter = new();

    private UITooltip? tooltip;

    /// <summary>Unique ID used to show the tooltip. Generated automatically by default.</summary>
    public string Id { get; init; } = $"{idCounter.GetNewId()}";

    public required TooltipContent Content { get; init; }

    public TooltipDirection Direction { get; set; } = TooltipDirection.Bottom;

    /// <summary>Position of the tail along the tooltip's edge, from 0 (left or bottom) to 1 (right or top).</summary>
    public float TailPosition { get; set; } = 0.5f;

    /// <summary>Length of the tail that points at the element, in canvas units.</summary>
    public float TailLength { get; init; } = 40;

    public TooltipCloseMode ClosingType { get; init; } = TooltipCloseMode.NoTimer;

    /// <summary>
    /// Time until the tooltip closes, in seconds, or 0 if it stays open. Only used with <see cref="TooltipCloseMode.Timer"/>.
    /// </summary>
    public float Timer { get; init; } = 10;

    /// <summary>Shows the tooltip whenever the given button is clicked.</summary>
    /// <param name="button">Button that shows the tooltip.</param>
    /// <param name="root">Element that the tooltip points at. Pass null for the button.</param>
    public void OpenOn(Button button, RectTransform? root = null) => button.Clicked += () => UITooltipManager.I.ShowTooltip(Id, root ?? button.Rect);

    /// <summary>Creates and shows the tooltip. If it is already open, the existing one is removed without an animation.</summary>
    internal UITooltip CreateTooltip(RectTransform layer, TooltipCloseMode mode, float timer, RectTransform? root, object[] args)
    {
        RemoveTooltip();
        return tooltip = UITooltip.Build(layer, this, mode, timer, root ?? Object.Rect, args);
    }

    /// <summary>Removes the tooltip immediately, without an animation.</summary>
    public void RemoveTooltip()
    {
        if (tooltip.IsAlive()) tooltip.CloseImmediately();
        tooltip = null;
    }

    /// <summary>Closes the tooltip with an animation.</summary>
    public void Close()
    {
        if (tooltip.IsAlive()) tooltip.Close();
        tooltip = null;
    }

    /// <summary>Closes the tooltip if a newer one overlaps it. Permanent tooltips stay.</summary>
    internal void CloseIfOverlapping(UITooltip newer)
    {
        if (!tooltip.IsAlive() || tooltip.ClosingType == TooltipCloseMode.Permanent) return;
        if (tooltip != newer && tooltip.Overlaps(newer)) Close();
    }

    protected override void OnCreated()
    {
        if (UITooltipManager.Exists) UITooltipManager.I.AddSpot(Id, this);
    }

    protected override void OnDestroyed()
    {
        RemoveTooltip();
        if (UITooltipManager.Exists) UITooltipManager.I.RemoveSpot(this);
    }
}
