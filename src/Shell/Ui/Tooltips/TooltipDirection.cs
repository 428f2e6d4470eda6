namespace Kelthorn.Ui;

/// <summary>
/// Side of a tooltip's card where its tail is attached. With <see cref="Top"/>, the tooltip is below the element it explains.
/// </summary>
public enum TooltipDirection
{
    Top = 0,
    Bottom = 1,
    Left = 2,
    Right = 3,
}
