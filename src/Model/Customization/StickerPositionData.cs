using System.Numerics;

namespace Kelthorn.Customization;

/// <summary>A sticker on a flag, with its position, angle and size.</summary>
/// <param name="Type">The sticker, as a <see cref="StickerType"/> value.</param>
/// <param name="PosX">Horizontal centre of the sticker, from 0 (left edge of the flag) to 1 (right edge).</param>
/// <param name="PosY">Vertical centre of the sticker, from 0 (top edge of the flag) to 1 (bottom edge).</param>
/// <param name="Angle">Clockwise rotation, in degrees.</param>
/// <param name="LocalWorldPosition">No longer used.</param>
/// <param name="Rotation">No longer used.</param>
/// <param name="Radius">Half the width of the sticker, as a fraction of the flag's height.</param>
public readonly record struct StickerPositionData(int Type, float PosX, float PosY, float Angle, Vector3 LocalWorldPosition, Quaternion Rotation, float Radius)
{
    public Vector2 Position => new(PosX, PosY);

    public bool IsFinite => float.IsFinite(PosX) && float.IsFinite(PosY) && float.IsFinite(Angle) && float.IsFinite(Radius);
}
