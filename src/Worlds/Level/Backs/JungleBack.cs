using System.Collections;
using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Background of the jungle world, with a waterfall and a river. Visitors such as a submarine sometimes surface in the river.
/// </summary>
internal sealed class JungleBack() : BackController(PaperWorld.Jungle, "AmbientJungle")
{
    private const string WaterfallSound = "Waterfall";

    /// <summary>Position of the waterfall in the scenery, in canvas units.</summary>
    private static readonly SKPoint waterfallPosition = new(1000, 840);

    protected override void OnStarted()
    {
        PlayWaterfall();
        Listen(() => SoundManager.SoundsEnabled += PlayWaterfall, () => SoundManager.SoundsEnabled -= PlayWaterfall);
        RepeatEvent(0.5f, new(10, 30), new(40, 80), () => ShowRiverVisitor("SpongeSurfacing", 5, Visitors.Sponge));
        RepeatEvent(0.4f, new(20, 50), new(50, 90), () => ShowRiverVisitor("SubmarineSurfacing", 9, Visitors.Submarine));
        RepeatEvent(0.25f, new(30, 70), new(60, 120), () => ShowRiverVisitor("CthulhuAppearing", 8, Visitors.DeepOne));
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Fish);

    private void PlayWaterfall() => SoundManager.PlayOwnedSound(this, WaterfallSound, loop: true, position: ToWorldPosition(waterfallPosition));

    /// <summary>Coroutine that makes a visitor, such as a submarine, surface at a random position in the river.</summary>
    /// <param name="sound">Name of the sound to play when the visitor surfaces.</param>
    /// <param name="seconds">Duration of the visit, in seconds.</param>
    /// <param name="draw">
    /// Draws the visitor. Receives a position on the water, in canvas units, and the progress of the visit, from 0 to 1.
    /// </param>
    private IEnumerator ShowRiverVisitor(string sound, float seconds, Action<Paper, SKPoint, float> draw)
    {
        var position = new SKPoint(Rnd.Random(620f, 1360), 890);
        SoundManager.PlaySound(sound, ToWorldPosition(position));
        return ShowVisitor(Depth.Middle, seconds, (paper, progress) => draw(paper, position, progress));
    }
}
