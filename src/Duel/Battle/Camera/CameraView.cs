using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What the battle's camera shows.</summary>
/// <param name="Middle">Where it looks.</param>
/// <param name="Size">Half the height of what one sees.</param>
internal readonly record struct CameraView(Vector2 Middle, float Size)
{
    /// <summary>The overview leaves out so much of the width of the place of play.</summary>
    private const float LeftOut = 10.1f;

    private const float HeightMargin = 0.1f;

    /// <summary>What one sees at least below an archer's feet.</summary>
    private const float Ground = 1.5f;

    private static RoundCamera Rig => RoundCamera.I;

    public static CameraView Now => new(Rig.Position, Rig.Size);

    /// <summary>From an archer to the middle of the level: 1 to the right, -1 to the left.</summary>
    public static int Inward(Vector2 archer) => -archer.X.Sign();

    /// <summary>The closest view of an archer, and of what lies right before him.</summary>
    public static CameraView Near(Vector2 archer) =>
        new(archer + new Vector2(RoundCamera.ArcherMarginX * Inward(archer), RoundCamera.ArcherMarginY), Rig.BaseSize);

    /// <summary>Nearly the whole place of play. The archer stays as near to the edge as he is in the closest view, but in wide windows his rival has as much room.</summary>
    public static CameraView Far(Vector2 archer)
    {
        float ratio = ScreenExt.GetCurrentRatio(), size = MathF.Max(ratio * (Rig.PlayRect.Width - LeftOut) / 2, Rig.BaseSize * 1.1f);
        var near = Near(archer);
        int inward = Inward(archer);
        float ahead = MathF.Max(inward * near.Middle.X + (size - near.Size) / ratio, 0), above = MathF.Min(near.Size + HeightMargin, size - RoundCamera.ArcherMarginY - Ground);
        return new(new(inward * ahead, near.Middle.Y + above), size);
    }

    public static CameraView Between(CameraView from, CameraView to, float part) =>
        new(Vector2.Lerp(from.Middle, to.Middle, part), float.Lerp(from.Size, to.Size, part));

    public void Show() => Rig.SetSizeAndPosition(Middle, Size);
}
