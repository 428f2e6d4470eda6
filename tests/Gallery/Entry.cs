using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>One thing that the gallery shows: a drawing, or a scene that lives. It is made only when somebody asks for it.</summary>
internal sealed class Entry
{
    private readonly Func<SKImage>? draw;
    private readonly Action build;
    private readonly double seconds;
    private readonly Action<HeadlessStage>? play;

    public Entry(string name, Func<SKImage> draw)
    {
        (Name, this.draw) = (name, draw);
        build = () => new SceneObject(name).Add(new StillPicture(draw()));
    }

    public Entry(string name, PaperWorld world, Action<Paper> draw, float height = Style.H)
        : this(name, () => Paper.Keep(world, draw, height: height))
    {
    }

    /// <param name="build">Puts the objects on the current stage: a page, a figure, an effect.</param>
    /// <param name="seconds">After so long its picture is taken.</param>
    /// <param name="play">What a player does just before that.</param>
    public Entry(string name, Action build, double seconds = 1, Action<HeadlessStage>? play = null) =>
        (Name, this.build, this.seconds, this.play) = (name, () => OnOrdinaryDay(build), seconds, play);

    /// <summary>No event of the year changes the pictures.</summary>
    public static DateTime OrdinaryDay { get; } = new(2026, 9, 1);

    public string Name { get; }

    /// <summary>It needs a stage, of which there can be one at a time.</summary>
    public bool Lives => draw is null;

    /// <summary>
    /// What a player does in the frames that are measured, by their number: moves that last. Measuring then begins where else the picture is taken, not with the first
    /// frame.
    /// </summary>
    public Func<int, InputEvent[]>? Moves { get; init; }

    /// <summary>In a window it asks the servers that this machine's client.json names. All others know none, so they touch nothing that belongs to a player.</summary>
    public bool AsksServers { get; init; }

    public void Build() => build();

    /// <summary>Up to the moment of the picture.</summary>
    public void Play(HeadlessStage stage)
    {
        stage.Run(seconds);
        play?.Invoke(stage);
    }

    /// <summary>The same while somebody looks on; he may close the window before it is over.</summary>
    public void PlayInWindow(WindowStage stage)
    {
        try { Play(stage); }
        catch (OperationCanceledException) { }
    }

    /// <param name="width">Of the window for one that lives.</param>
    public SKImage TakePicture(int width, int height)
    {
        if (draw is not null) return draw();
        using var stage = new HeadlessStage(width, height);
        build();
        Play(stage);
        return stage.Stage.Renderer.Snapshot();
    }

    /// <summary>The same moment in several windows, or nearly: after each change of the size the page has a little time to settle.</summary>
    public IEnumerable<SKImage> TakePictures(IReadOnlyList<(int Width, int Height)> sizes)
    {
        using var stage = new HeadlessStage(sizes[0].Width, sizes[0].Height);
        build();
        Play(stage);
        yield return stage.Stage.Renderer.Snapshot();
        foreach (var (width, height) in sizes.Skip(1))
        {
            stage.Stage.Screen.Resize(width, height);
            stage.Run(0.1);
            yield return stage.Stage.Renderer.Snapshot();
        }
    }

    private static void OnOrdinaryDay(Action build)
    {
        EnvironmentManager.Day = OrdinaryDay;
        build();
    }
}
