namespace Kelthorn.Ui;

/// <summary>The side of a tooltip that has the tail. With <see cref="Top"/>, the tooltip is below the element it explains.</summary>
public enum TooltipDirection
{
    Top = 0,
    Bottom = 1,
    Left = 2,
    Right = 3,
}
