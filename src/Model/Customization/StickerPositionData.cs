using System.Numerics;

namespace Kelthorn.Customization;

/// <summary>A sticker on a flag.</summary>
/// <param name="Type">A <see cref="StickerType"/>.</param>
public readonly record struct StickerPositionData(int Type, float PosX, float PosY, float Angle, Vector3 LocalWorldPosition, Quaternion Rotation, float Radius)
{
    public Vector2 Position => new(PosX, PosY);
}
