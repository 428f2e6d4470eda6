using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// Watches for something that the player may have missed, and has it pointed out when he opens the page. The tooltip is that of the <see cref="UITooltipSpot"/> on the
/// same object, or one with the condition's own text.
/// </summary>
public sealed class ConditionTooltipListener : UIScript
{
    public required TooltipCondition Condition { get; init; }

    /// <summary>The page that he has to open.</summary>
    public required string Screen { get; init; }

    /// <summary>The page where he sees for himself: when he has been there, counting begins anew.</summary>
    public string ResetScreen { get; init; } = "";

    /// <summary>Every how many times he is told. There is nearly always something in the camp, so each has to be patient.</summary>
    public int ScreenToShow { get; init; } = 20;

    /// <summary>It stands on a popup; others are silent while there is one.</summary>
    public bool IsOverlayPopup { get; init; }

    /// <summary>Whether there is something to point out now; as <see cref="TooltipConditions"/> says unless the page knows better.</summary>
    public Func<bool>? CheckCondition { get; init; }

    /// <summary>What the tooltip points at; this object if there is none.</summary>
    public Func<RectTransform?>? GetTooltipRoot { get; init; }

    internal UITooltipSpot Spot { get; private set; } = null!;

    internal bool IsTrue => CheckCondition?.Invoke() ?? TooltipConditions.Holds(Condition);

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
