namespace Kelthorn.Battle;

public static class SideUtils
{
    public static int SideCount { get; set; } = Enum.GetValues<Side>().Length;

    public static bool IsLeft(this Side side) => side == Side.Left;

    public static Side Opposite(this Side side) => side == Side.Left ? Side.Right : Side.Left;
}
