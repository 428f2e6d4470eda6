using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>Debug drawing that marks the points on an archer's body that bots aim at.</summary>
internal sealed class AimMarks : PaperDrawable
{
    private const float Radius = 12;

    private SKPoint[] points = [];

    protected override void OnStarted()
    {
        SortingOrder = 1;
        var body = Get<BodyStuff>()!;
        points = Array.ConvertAll([HitZone.Head, HitZone.Body, HitZone.Legs], zone =>
        {
            body.PlaceTarget(zone);
            return body.Target.LocalPosition.XY().ToCanvas();
        });
    }

    protected override void Draw(Paper paper)
    {
        foreach (var point in points)
        {
            paper.Fill(paper.Ink, Shape.Disc(point, Radius));
            paper.Fill(SKColors.White, Shape.Disc(point, Radius * 0.8f).Less(Shape.Disc(point, Radius * 0.3f)));
        }
    }
}
