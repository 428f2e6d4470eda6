using System.Numerics;

namespace Kelthorn.Customization;

/// <summary>A sticker on a flag.</summary>
/// <param name="Type">A <see cref="StickerType"/>.</param>
/// <param name="PosX">Of its middle, 0 at the left edge of the cloth and 1 at the right one.</param>
/// <param name="PosY">0 at the upper edge, 1 at the lower one.</param>
/// <param name="Angle">In degrees, clockwise.</param>
/// <param name="LocalWorldPosition">Not used any more, like <paramref name="Rotation"/>.</param>
/// <param name="Radius">Half its width, as a part of the cloth's height.</param>
public readonly record struct StickerPositionData(int Type, float PosX, float PosY, float Angle, Vector3 LocalWorldPosition, Quaternion Rotation, float Radius)
{
    public Vector2 Position => new(PosX, PosY);

    public bool IsFinite => float.IsFinite(PosX) && float.IsFinite(PosY) && float.IsFinite(Angle) && float.IsFinite(Radius);
}
