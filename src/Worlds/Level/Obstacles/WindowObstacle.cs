using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>The panes of a <see cref="WallObstacle"/>. Once they are gone the way through the wall is open.</summary>
public sealed class WindowObstacle : DestroyableObstacle
{
    private bool isCracked;

    /// <summary>In canvas units.</summary>
    public required float Width { get; init; }

    /// <inheritdoc cref="Width"/>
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
        VisualParticle.Spawn(PoolController.I.Splinters, Transform.Position);
    }

    private sealed class View : PaperDrawable
    {
        public required WindowObstacle Window { get; init; }

        protected override void Draw(Paper paper) =>
            Look.Obstacles.Window(paper, new(0, Window.Height / 2), Window.Width, Window.Height, Window.isCracked);
    }
}
