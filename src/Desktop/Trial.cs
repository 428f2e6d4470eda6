using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Desktop;

/// <summary>Stands in for the game: a view of the castle.</summary>
internal sealed class Trial : IApplication
{
    public bool IsFirstPageShown { get; private set; }

    public void Start()
    {
        new SceneObject("camera").Add<Camera>(c => c.HalfHeight = Style.H / 2 / Style.Unit);
        var castle = new Sprite(new(Style.W, Style.H), canvas =>
        {
            using var paper = new Paper(canvas, PaperWorld.Castle);
            Scenery.View(paper, new Moment(0, 0));
            IsFirstPageShown = true;
        }) { PixelsPerUnit = Style.Unit };
        new SceneObject("castle").Add<SpriteDrawing>(d => d.Sprite = castle);
    }

    public Task Save() => Task.CompletedTask;

    public void Mix(Span<float> samples) => samples.Clear();
}
