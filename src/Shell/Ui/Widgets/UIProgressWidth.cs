using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Sets or animates the filled fraction of the <see cref="PaperBar"/> on the same object.</summary>
public sealed class UIProgressWidth : UIScript
{
    private Tween? fillTween;

    /// <summary>Currently displayed progress, from 0 to 1. Changes gradually during an animation.</summary>
    public float FillAmount => Bar.Fraction;

    private PaperBar Bar => field ??= Object.Get<PaperBar>()!;

    public void SetFillAmount(float amount)
    {
        fillTween?.Stop();
        Bar.Fraction = amount.Saturate();
    }

    public void AnimateToAmount(float amount, float duration, Action? onEnd = null)
    {
        fillTween?.Stop();
        fillTween = this.Tween(Bar.Fraction, amount.Saturate(), duration, fraction => Bar.Fraction = fraction, onEnd: onEnd);
    }
}
