using System.Numerics;

namespace Kelthorn.Customization;

/// <summary>A sticker on a flag, with its position, angle and size.</summary>
/// <param name="Type">The sticker, as a <see cref="StickerType"/>.</param>
/// <param name="PosX">Centre of the sticker, from 0 at the left edge of the cloth to 1 at the right edge.</param>
/// <param name="PosY">Centre of the sticker, from 0 at the top edge of the cloth to 1 at the bottom edge.</param>
/// <param name="Angle">Clockwise rotation, in degrees.</param>
/// <param name="LocalWorldPosition">No longer used.</param>
/// <param name="Rotation">No longer used.</param>
/// <param name="Radius">Half the width of the sticker, as a fraction of the cloth's height.</param>
public readonly record struct StickerPositionData(int Type, float PosX, float PosY, float Angle, Vector3 LocalWorldPosition, Quaternion Rotation, float Radius)
{
    public Vector2 Position => new(PosX, PosY);

    public bool IsFinite => float.IsFinite(PosX) && float.IsFinite(PosY) && float.IsFinite(Angle) && float.IsFinite(Radius);
}
