using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The platform that one side's archers stand on.</summary>
public sealed class Platform : Script
{
    /// <summary>Standing places for the archers, indexed by <see cref="Location.Num"/>.</summary>
    public required IReadOnlyList<SubPlatform> SubPlatforms { get; init; }

    /// <summary>Decorative objects that are hidden during training.</summary>
    public IReadOnlyList<SceneObject> Decorations { get; init; } = [];

    public int SubPlatformCount => SubPlatforms.Count;

    public SubPlatform GetSubPlatform(int index) => SubPlatforms[index];

    /// <summary>Orients the platform for its side. On the right, the platform is mirrored and its flags are turned around.</summary>
    public void SetSide(Side side)
    {
        Transform.LocalScale = Transform.LocalScale with { X = side == Side.Left ? 1 : -1 };
        if (side != Side.Right) return;
        foreach (var place in SubPlatforms) place.FlagPoint.Rotation = Angles.Euler(new(0, 180, 0)) * place.FlagPoint.Rotation;
    }

    public void SetX(float x) => Transform.Position = Transform.Position with { X = x, Z = 0 };

    /// <summary>Returns the y coordinate of the lowest <see cref="SubPlatform"/>, in world units.</summary>
    public float GetLowest() => SubPlatforms.Min(static place => place.Transform.Position.Y);

    public void HideObjects()
    {
        foreach (var decoration in Decorations) decoration.SetActive(false);
    }
}
