using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Something that can be explained on a page: how its tooltip looks, and what it says. It is known to the <see cref="UITooltipManager"/> by its id. Without a root
/// the tooltip points at this object.
/// </summary>
public sealed class UITooltipSpot : UIScript
{
    private static readonly IDCounter ids = new();

    private UITooltip? tooltip;

    /// <summary>A number of its own unless it is named.</summary>
    public string Id { get; init; } = $"{ids.GetNewId()}";

    public required TooltipContent Content { get; init; }

    public TooltipDirection Direction { get; set; } = TooltipDirection.Bottom;

    /// <summary>Where the tail is on its side, 0 to 1 from the left or from the bottom.</summary>
    public float TailPosition { get; set; } = 0.5f;

    /// <summary>Its length.</summary>
    public float Tail { get; init; } = 40;

    public TooltipCloseMode ClosingType { get; init; } = TooltipCloseMode.NoTimer;

    /// <summary>Seconds, if it closes by time; 0 is for ever.</summary>
    public float Timer { get; init; } = 10;

    /// <summary>Shows it at every click on a button.</summary>
    /// <param name="root">What it points at; the button if null.</param>
    public void OpenOn(Button button, RectTransform? root = null) => button.Clicked += () => UITooltipManager.I.ShowTooltip(Id, root ?? button.Rect);

    /// <summary>Takes the place of the former one.</summary>
    internal UITooltip CreateTooltip(RectTransform layer, TooltipCloseMode mode, float timer, RectTransform? root, object[] args)
    {
        RemoveTooltip();
        return tooltip = UITooltip.Build(layer, this, mode, timer, root ?? Object.Rect, args);
    }

    /// <summary>At once.</summary>
    public void RemoveTooltip()
    {
        if (tooltip.IsAlive()) tooltip.CloseImmediately();
        tooltip = null;
    }

    public void Close()
    {
        if (tooltip.IsAlive()) tooltip.Close();
        tooltip = null;
    }

    /// <summary>A newer one takes its place on the screen.</summary>
    internal void MakeRoomFor(UITooltip newer)
    {
        if (tooltip is { ClosingType: not TooltipCloseMode.Permanent } && tooltip.IsAlive() && tooltip != newer && tooltip.Overlaps(newer)) Close();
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
