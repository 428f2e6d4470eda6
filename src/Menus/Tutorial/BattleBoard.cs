using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Where things of the battle are on a drawing that lies over it.</summary>
internal static class BattleBoard
{
    /// <param name="board">The drawing's rectangle.</param>
    /// <param name="at">In the world.</param>
    /// <returns>From its upper left corner, y down.</returns>
    public static SKPoint Place(RectTransform board, Vector2 at)
    {
        var own = Canvas.ToLocal(board, RoundCamera.I.MainCam.ToScreen(at.To_XYz(0)).XY());
        return new(own.X - board.Rect.Left, board.Rect.Top - own.Y);
    }
}
