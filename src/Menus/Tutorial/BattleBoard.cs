using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Converts positions in a battle to positions on an overlay.</summary>
internal static class BattleBoard
{
    /// <summary>
    /// Converts a position in the battle to a position on an overlay. The result is in canvas units from the overlay's top left corner; y
    /// points down.
    /// </summary>
    /// <param name="board">Rectangle of the overlay.</param>
    /// <param name="at">Position in the battle, in world units.</param>
    public static SKPoint Place(RectTransform board, Vector2 at)
    {
        var own = Canvas.ToLocal(board, RoundCamera.I.MainCam.ToScreen(at.To_XYz(0)).XY());
        return new(own.X - board.Rect.Left, board.Rect.Top - own.Y);
    }
}
