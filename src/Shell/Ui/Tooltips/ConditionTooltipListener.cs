using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Shows a hint when the player opens a page and may have missed something, such as a free reward. Uses the tooltip of the
/// <see cref="UITooltipSpot"/> on the same object, or adds one with the default text.
/// </summary>
public sealed class ConditionTooltipListener : UIScript
{
    public required TooltipCondition Condition { get; init; }

    /// <summary>Name of the page on which the hint is shown.</summary>
    public required string Screen { get; init; }

    /// <summary>Name of the page that the hint leads to. Opening this page resets the visit counter.</summary>
    public string ResetScreen { get; init; } = "";

    /// <summary>
    /// Number of visits to <see cref="Screen"/> between two appearances of the hint. Visits only count while the hint applies, and the very
    /// first one always shows it. The default is high because there is nearly always something to point out on the home page.
    /// </summary>
    public int ScreenToShow { get; init; } = 20;

    /// <summary>Whether the hint belongs to a popup. While a popup is open, only hints on popups are shown.</summary>
    public bool IsOverlayPopup { get; init; }

    /// <summary>Callback that returns whether the hint currently applies. If null, <see cref="TooltipConditions"/> decides.</summary>
    public Func<bool>? CheckCondition { get; init; }

    /// <summary>
    /// Callback that returns the element to point at. If the callback or its result is null, the tooltip points at the listener's own
    /// object.
    /// </summary>
    public Func<RectTransform?>? GetTooltipRoot { get; init; }

    internal UITooltipSpot Spot { get; private set; } = null!;

    internal bool IsConditionMet => CheckCondition?.Invoke() ?? TooltipConditions.IsMet(Condition);

    protected override void OnCreated()
    {
        Spot = Object.Get<UITooltipSpot>() ?? Object.Add(new UITooltipSpot { Content = TooltipContents.Key($"lbl_tooltip_{Condition}") });
        if (UITooltipManager.Exists) UITooltipManager.I.AddConditionSpot(this);
    }

    protected override void OnDestroyed()
    {
        if (UITooltipManager.Exists) UITooltipManager.I.RemoveConditionSpot(this);
    }
}
