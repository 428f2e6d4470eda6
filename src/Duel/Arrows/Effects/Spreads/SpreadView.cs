using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Draws the flames or ice spikes of a <see cref="SpreadController"/>, behind the archers.</summary>
internal sealed class SpreadView : PaperDrawable
{
    /// <summary>Seconds for which the flames or spikes remain after they have stopped spreading.</summary>
    public const float StayTime = 1.8f;

    /// <summary>Seconds that the flames or spikes take to disappear.</summary>
    public const float EndTime = 0.6f;

    /// <summary>Number of points per flame or spike.</summary>
    private const int Gap = 3;

    /// <summary>Seconds that a flame or spike takes to reach its full height.</summary>
    private const float GrowTime = 0.16f;

    /// <summary>Height of the outermost flames or spikes, in canvas units.</summary>
    private const float Height = 46;

    /// <summary>Additional height per <see cref="SpreadPoint.Level"/>, in canvas units.</summary>
    private const float MoreHeight = 4.5f;

    /// <summary>Width of a flame or spike, in canvas units.</summary>
    private const float Width = 32;

    public SpreadView() => SortingOrder = -1;

    protected override Matrix4x4 Plane => Matrix4x4.Identity;

    private SpreadController Spread => Get<SpreadController>()!;

    protected override void Draw(Paper paper)
    {
        if (Spread.Points is not [var middle, ..]) return;
        Foothold[] feet =
        [
            .. Spread.Points
                .Where(point => (middle.Level - point.Level) % Gap == 0 && point.IsThere)
                .Select(point => Stand(point, middle)),
        ];
        if (Spread.Kind == SpreadKind.Fire) Impact.Flames(paper, feet, PlayTerms.Breeze, Time.Now);
        else Impact.Spikes(paper, feet);
    }

    private Foothold Stand(SpreadPoint point, SpreadPoint middle)
    {
        float growth = ((Time.Now - point.Born) / GrowTime).Saturate();
        float fade = ((Time.Now - (Spread.EndsSince ?? Time.Now)) / EndTime).Saturate();
        float grown = growth * (1 - fade);
        bool isTall = point.Level / Gap % 2 == middle.Level / Gap % 2;              // every other one is shorter
        float height = (Height + MoreHeight * point.Level) * (isTall ? 1 : 0.7f);
        Vector2 at = point.Position, up = point.Up;
        float aside = Vector2.Dot(at - middle.Position, new(up.Y, -up.X));
        return new(at.OnCanvas(), new(up.X, -up.Y), height * grown, Width, aside * Style.Unit * 0.22f);
    }
}
