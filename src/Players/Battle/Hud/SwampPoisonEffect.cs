using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Swamp plants that grow in from the edges of the screen while an archer is poisoned.</summary>
public sealed class SwampPoisonEffect : UIScript
{
    private const float GrowTime = 1.2f;

    private float growth;

    /// <summary>Whether the plants are shrinking back. The object is destroyed once they have disappeared.</summary>
    public bool IsWithering { get; set; }

    protected override void OnCreated() => Object.Add(new Sketch { Drawer = Draw });

    protected override void OnFrame()
    {
        growth = (growth + Time.Delta / (IsWithering ? -GrowTime : GrowTime)).Saturate();
        if (IsWithering && growth <= 0) Object.Destroy();
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        canvas.Save();
        canvas.Scale(size.X / Style.W, size.Y / Style.H);
        using (var paper = new Paper(canvas, LevelController.PaperWorld))
        {
            Scenery.DrawOvergrowth(paper, Element.Poison, Ease.Out(growth), Time.WrappedNow);
        }
        canvas.Restore();
    }
}
