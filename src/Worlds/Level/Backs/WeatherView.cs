using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>What falls and flies through the air of a world. It fills the view, and the view moves through it.</summary>
internal sealed class WeatherView : Drawable
{
    /// <summary>How many canvas units the air stays behind when the view moves by a unit of the world.</summary>
    private const float Nearness = 60;

    /// <summary>Seconds in which a gust crosses the view.</summary>
    private const float GustTime = 1.6f;

    private readonly BackController back;
    private float gustStart = float.NegativeInfinity;

    public WeatherView(BackController back) => (this.back, SortingOrder) = (back, BackController.GroundOrder + 1);

    /// <summary>The upper left corner of the canvas lies in that of the view.</summary>
    protected override Matrix4x4 Plane
    {
        get
        {
            var view = RoundCamera.I.MainCam.ViewAt();
            float scale = MathF.Max(view.Width / Style.W, view.Height / Style.H) * Style.Unit;
            return Matrix4x4.CreateScale(scale, scale, 1) * Matrix4x4.CreateTranslation(view.Left, view.Top, 0);
        }
    }

    /// <summary>Each turn begins with a gust, in which one sees the wind of this shot.</summary>
    protected override void OnStarted()
    {
        if (!RoundController.Exists) return;
        var turns = TurnController.I;
        Listen(() => turns.CameraSettled += Blow, () => turns.CameraSettled -= Blow);
    }

    protected override void Draw(SKCanvas canvas)
    {
        using var paper = new Paper(canvas, back.World);
        var at = RoundCamera.I.MainCam.Transform.Position * Nearness;
        Weather.Draw(paper, back.Moment.Wind, back.Blown, back.Moment.Time, new(at.X, -at.Y));
        float part = (Time.Now - gustStart) / GustTime;
        if (part is > 0 and < 1 && PlayTerms.Breeze is not 0 and var wind) Weather.Gust(paper, wind, part);
    }

    private void Blow(Location shooter) => gustStart = Time.Now;
}
