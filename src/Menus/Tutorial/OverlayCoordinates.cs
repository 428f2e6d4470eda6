using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Converts world-space positions in a battle to positions on an overlay.</summary>
internal static class OverlayCoordinates
{
    /// <summary>
    /// Converts a world-space position in the battle to a position on an overlay. The result is in canvas units, measured from the
    /// overlay's top left corner with y pointing down.
    /// </summary>
    /// <param name="overlay">Rectangle of the overlay.</param>
    /// <param name="worldPosition">Position in the battle, in world units.</param>
    public static SKPoint FromWorld(RectTransform overlay, Vector2 worldPosition)
    {
        var localPosition = Canvas.ToLocal(overlay, RoundCamera.I.MainCam.ToScreen(worldPosition.To_XYz(0)).XY());
        return new(localPosition.X - overlay.Rect.Left, overlay.Rect.Top - localPosition.Y);
    }
}
