using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Position and size of a camera view.</summary>
/// <param name="Middle">Centre of the view, in world coordinates.</param>
/// <param name="Size">Half the view height, in world units.</param>
internal readonly record struct CameraView(Vector2 Middle, float Size)
{
    /// <summary>How much narrower the overview is than the play area, in world units.</summary>
    private const float OverviewCrop = 10.1f;

    /// <summary>Minimum size of the overview, as a multiple of the closest view.</summary>
    private const float MinOverviewZoom = 1.1f;

    /// <summary>
    /// Maximum height of the overview's centre above the top edge of the closest view, in world units. Higher values show more sky.
    /// </summary>
    private const float ExtraHeight = 0.1f;

    /// <summary>Minimum height of the area that the overview shows below the archer's feet, in world units.</summary>
    private const float MinGroundHeight = 1.5f;

    private static RoundCamera Rig => RoundCamera.I;

    public static CameraView Now => new(Rig.Position, Rig.Size);

    /// <summary>Returns the horizontal direction from an archer to the centre of the level: 1 for right, -1 for left.</summary>
    public static int Inward(Vector2 archerPosition) => -archerPosition.X.Sign();

    /// <summary>Returns the closest view of an archer. The archer is slightly off-centre, to show more of what lies ahead.</summary>
    public static CameraView Near(Vector2 archerPosition)
    {
        var offset = new Vector2(RoundCamera.ArcherMarginX * Inward(archerPosition), RoundCamera.ArcherMarginY);
        return new(archerPosition + offset, Rig.BaseSize);
    }

    /// <summary>
    /// Returns the overview, which shows nearly the whole play area. The archer is as far from the edge as in the closest view. In wide
    /// windows, the overview is centred on the level instead, so that both archers have the same amount of space.
    /// </summary>
    public static CameraView Far(Vector2 archerPosition)
    {
        float ratio = ScreenExt.GetCurrentRatio();
        float size = MathF.Max(ratio * (Rig.PlayRect.Width - OverviewCrop) / 2, Rig.BaseSize * MinOverviewZoom);
        var near = Near(archerPosition);

        int inward = Inward(archerPosition);
        float ahead = MathF.Max(inward * near.Middle.X + (size - near.Size) / ratio, 0);
        float above = MathF.Min(near.Size + ExtraHeight, size - RoundCamera.ArcherMarginY - MinGroundHeight);
        return new(new(inward * ahead, near.Middle.Y + above), size);
    }

    public static CameraView Between(CameraView from, CameraView to, float progress) =>
        new(Vector2.Lerp(from.Middle, to.Middle, progress), float.Lerp(from.Size, to.Size, progress));

    public void Show() => Rig.SetSizeAndPosition(Middle, Size);
}
