using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Draws a world's weather, such as snow or falling leaves. The weather fills the view and shifts when the camera moves.</summary>
internal sealed class WeatherView : Drawable
{
    /// <summary>Parallax shift of the weather, in canvas units per world unit of camera movement.</summary>
    private const float ShiftPerUnit = 60;

    /// <summary>How long a gust of wind takes to cross the view, in seconds.</summary>
    private const float GustTime = 1.6f;

    private readonly BackController back;
    private float gustStartTime = float.NegativeInfinity;

    public WeatherView(BackController back) => (this.back, SortingOrder) = (back, BackController.PlatformOrder + 1);

    /// <summary>Transform that places the canvas at the top left corner of the view and scales it to cover the whole view.</summary>
    protected override Matrix4x4 LocalToWorld
    {
        get
        {
            var view = RoundCamera.I.MainCam.GetVisibleArea();
            float scale = MathF.Max(view.Width / Style.W, view.Height / Style.H) * Style.WorldUnit;
            return Matrix4x4.CreateScale(scale, scale, 1) * Matrix4x4.CreateTranslation(view.Left, view.Top, 0);
        }
    }

    protected override void OnStarted()
    {
        if (!RoundController.Exists) return;
        var turns = TurnController.I;
        // At the start of each turn, a gust shows the player the current wind.
        Listen(() => turns.CameraSettled += StartGust, () => turns.CameraSettled -= StartGust);
    }

    protected override void Draw(SKCanvas canvas)
    {
        using var paper = new Paper(canvas, back.World);
        var cameraOffset = RoundCamera.I.MainCam.Transform.Position * ShiftPerUnit;
        Weather.Draw(paper, back.State.Wind, back.State.WindOffset, back.State.Time, new(cameraOffset.X, -cameraOffset.Y));
        float gustProgress = (Time.Now - gustStartTime) / GustTime;
        if (gustProgress is > 0 and < 1 && PlayTerms.NormalizedWind is not 0 and var wind)
            Weather.Gust(paper, wind, gustProgress);
    }

    private void StartGust(Location shooter) => gustStartTime = Time.Now;
}
