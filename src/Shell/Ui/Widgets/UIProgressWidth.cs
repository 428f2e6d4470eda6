using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Shows progress from 0 to 1 on the <see cref="PaperBar"/> of the same object.</summary>
public sealed class UIProgressWidth : UIScript
{
    private Tween? moving;

    /// <summary>The displayed progress, from 0 to 1. Changes gradually during an animation.</summary>
    public float FillAmount => Bar.Part;

    private PaperBar Bar => field ??= Object.Get<PaperBar>()!;

    public void SetFillAmount(float amount)
    {
        moving?.Stop();
        Bar.Part = amount.Saturate();
    }

    public void AnimateToAmount(float amount, float duration, Action? onEnd = null)
    {
        moving?.Stop();
        moving = this.Tween(Bar.Part, amount.Saturate(), duration, part => Bar.Part = part, onEnd: onEnd);
    }
}
