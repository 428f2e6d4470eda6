namespace Kelthorn.Ui;

/// <summary>The side of a tooltip that has the tail: Top puts it below what it explains.</summary>
public enum TooltipDirection
{
    Top = 0,
    Bottom = 1,
    Left = 2,
    Right = 3,
}
