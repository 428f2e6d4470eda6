using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>What the archers of a side stand on.</summary>
public sealed class Platform : Script
{
    /// <summary>In the order of the archers.</summary>
    public required IReadOnlyList<SubPlatform> SubPlatforms { get; init; }

    /// <summary>What the training ground has no room for.</summary>
    public IReadOnlyList<SceneObject> Decorations { get; init; } = [];

    public int SubPlatformCount => SubPlatforms.Count;

    public SubPlatform GetSubPlatform(int index) => SubPlatforms[index];

    /// <summary>Those on the right are mirrored, and their flags are seen from the other side.</summary>
    public void SetSide(Side side)
    {
        Transform.LocalScale = Transform.LocalScale with { X = side == Side.Left ? 1 : -1 };
        if (side != Side.Right) return;
        foreach (var place in SubPlatforms) place.FlagPoint.Rotation = Angles.Euler(new(0, 180, 0)) * place.FlagPoint.Rotation;
    }

    public void SetX(float x) => Transform.Position = Transform.Position with { X = x, Z = 0 };

    public float GetLowest() => SubPlatforms.Min(static place => place.Transform.Position.Y);

    public void HideObjects()
    {
        foreach (var decoration in Decorations) decoration.SetActive(false);
    }
}
