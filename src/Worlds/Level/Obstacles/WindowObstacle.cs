using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// The breakable window in the wall created by <see cref="WallObstacle.Build"/>. Once it is broken, arrows can fly through the opening.
/// </summary>
public sealed class WindowObstacle : DestroyableObstacle
{
    private bool isCracked;

    /// <summary>Width of the window, in canvas units.</summary>
    public required float Width { get; init; }

    /// <summary>Height of the window, in canvas units.</summary>
    public required float Height { get; init; }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(new View { Window = this });
    }

    protected override void OnDamaged()
    {
        isCracked = true;
        ShowShards();
    }

    protected override void OnBroken()
    {
        ShowShards();
        base.OnBroken();
    }

    private void ShowShards()
    {
        SoundManager.PlaySound("IceBreak", Transform.Position);
        VisualParticle.SpawnToward(PoolController.I.Splinters, Transform.Position.XY(), LastHit.ForceDirection);
    }

    private sealed class View : PaperDrawable
    {
        public required WindowObstacle Window { get; init; }

        protected override void Draw(Paper paper) =>
            Look.Obstacles.Window(paper, new(0, Window.Height / 2), Window.Width, Window.Height, Window.isCracked);
    }
}
