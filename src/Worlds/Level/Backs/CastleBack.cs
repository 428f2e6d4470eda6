using System.Collections;
using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Background of the castle world, with distant thunder and an angry balloon behind the viaduct.</summary>
internal sealed class CastleBack() : BackController(PaperWorld.Castle, "AmbientCastle")
{
    protected override void OnStarted()
    {
        Invite(1, new(15, 40), new(30, 70), Thunder);
        Invite(0.6f, new(8, 25), new(30, 60), Balloon);
    }

    protected override void Celebrate()
    {
        SoundManager.PlaySound("HeadshotFirework");
        var place = GetHeadshotPoint();
        VisitorView.Show(place with { Y = place.Y + 3 }, 1.8f, static (paper, part) => Visitors.Firework(paper, default, part));
    }

    private static IEnumerator Thunder()
    {
        SoundManager.PlaySound("Thunder");
        yield break;
    }

    private IEnumerator Balloon()
    {
        float x = Rnd.Random(360f, 720);
        return Visitor(Depth.Landmark, 5, (paper, part) => Visitors.Balloon(paper, new(x, 850), part));
    }
}
