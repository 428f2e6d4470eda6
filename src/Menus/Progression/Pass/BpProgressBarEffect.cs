using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>Light effect on the battle pass progress bar. It spreads along the newly completed part and then fades out.</summary>
internal sealed class BpProgressBarEffect : UIScript
{
    private const float FadeSeconds = 0.6f, Strength = 0.8f;

    private readonly Sketch light;

    private BpProgressBarEffect(Sketch light) => this.light = light;

    public static BpProgressBarEffect Build(PageMaker make, RectTransform road, float top, float height)
    {
        var light = new SceneObject("Light", road).Add(new Sketch
        {
            Drawer = (canvas, size) =>
            {
                using var pale = new SKPaint { Color = make.World.Tone(0), IsAntialias = true };
                canvas.DrawRoundRect(0, 0, size.X, size.Y, size.Y / 2, size.Y / 2, pale);
            },
            State = static () => null,
            Alpha = 0,
        });
        light.Rect.Place(0, top, 0, height);
        return light.Object.Add(new BpProgressBarEffect(light));
    }

    /// <summary>Plays the effect: the light spreads from one position to another and then fades out.</summary>
    /// <param name="from">Start position on the progress bar, in canvas units.</param>
    /// <param name="to">End position on the progress bar, in canvas units.</param>
    /// <param name="seconds">Time until the light reaches the end position, in seconds.</param>
    public void PlayLevelUp(float from, float to, float seconds)
    {
        light.Rect.AnchoredPosition = new(from, light.Rect.AnchoredPosition.Y);
        light.Alpha = Strength;
        light.Object.Tween(0, to - from, seconds, light.Rect.SetWidth, onEnd: () => light.FadeTo(0, FadeSeconds));
    }

    /// <summary>Hides the light, in case the page is closed during the effect.</summary>
    protected override void OnDisabled() => light.Alpha = 0;
}
