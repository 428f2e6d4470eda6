using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>What one sees of a <see cref="SpreadController"/>: a flame or a spike on every third of its places, behind the archers.</summary>
internal sealed class SpreadView : PaperDrawable
{
    /// <summary>Seconds that it stands when it has stopped walking, and in which it goes.</summary>
    public const float StayTime = 1.8f, EndTime = 0.6f;

    private const int Gap = 3;
    private const float GrowTime = 0.16f;

    /// <summary>Of one at the end, and what each step that was left adds; canvas units.</summary>
    private const float Height = 46, MoreHeight = 4.5f, Width = 32;

    public SpreadView() => SortingOrder = -1;

    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    private SpreadController Spread => Get<SpreadController>()!;

    protected override void Draw(Paper paper)
    {
        if (Spread.Points is not [var middle, ..]) return;
        Foothold[] feet = [.. Spread.Points.Where(point => (middle.Level - point.Level) % Gap == 0 && point.IsThere).Select(point => Stand(point, middle))];
        if (Spread.Kind == SpreadKind.Fire) Impact.Flames(paper, feet, PlayTerms.Breeze, Time.Now);
        else Impact.Spikes(paper, feet);
    }

    private Foothold Stand(SpreadPoint point, SpreadPoint middle)
    {
        float grown = ((Time.Now - point.Born) / GrowTime).Saturate() * (1 - ((Time.Now - (Spread.EndsSince ?? Time.Now)) / EndTime).Saturate());
        float height = (Height + MoreHeight * point.Level) * (point.Level / Gap % 2 == middle.Level / Gap % 2 ? 1 : 0.7f);
        Vector2 at = point.Position, up = point.Up;
        float aside = Vector2.Dot(at - middle.Position, new(up.Y, -up.X));
        return new(at.OnCanvas(), new(up.X, -up.Y), height * grown, Width, aside * Style.Unit * 0.22f);
    }
}
