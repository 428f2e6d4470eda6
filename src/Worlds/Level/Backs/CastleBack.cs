using System.Collections;
using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Background of the castle world, with distant thunder, an angry-looking balloon that rises from behind the viaduct, and a monster that
/// looks out of the dungeon.
/// </summary>
internal sealed class CastleBack() : BackController(PaperWorld.Castle, "AmbientCastle")
{
    protected override void OnStarted()
    {
        RepeatEvent(1, new(15, 40), new(30, 70), PlayThunder);
        RepeatEvent(0.6f, new(8, 25), new(30, 60), ShowBalloon);
        RepeatEvent(0.7f, new(12, 35), new(30, 60), () => ShowVisitor(Depth.Landmark, 8, Visitors.CagedMonster));
    }

    protected override void Celebrate()
    {
        SoundManager.PlaySound("HeadshotFirework");
        var position = GetHeadshotPoint();
        TimedDrawing.Show(position with { Y = position.Y + 3 }, 1.8f, static (paper, progress) => Visitors.Firework(paper, default, progress));
    }

    private static IEnumerator PlayThunder()
    {
        SoundManager.PlaySound("Thunder");
        yield break;
    }

    private IEnumerator ShowBalloon()
    {
        float x = Rnd.Random(360f, 720);
        return ShowVisitor(Depth.Landmark, 5, (paper, progress) => Visitors.Balloon(paper, new(x, 770), progress));
    }
}
