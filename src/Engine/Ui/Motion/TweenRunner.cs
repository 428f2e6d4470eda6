namespace Kelthorn.Engine;

/// <summary>All tweens of a stage.</summary>
internal sealed class TweenRunner(Clock clock)
{
    private readonly List<Tween> all = [];

    public Tween Start(Tween tween)
    {
        var former = tween.Key is null ? null : all.Find(t => t.IsRunning && Equals(t.Key, tween.Key));
        all.Add(tween);
        if (former is not null) Guard(former, former.GiveWay);
        return tween;
    }

    public void Run()
    {
        // Those that are started meanwhile take their first step in the next frame.
        int count = all.Count;
        for (int i = 0; i < count; i++)
        {
            var tween = all[i];
            if (!Guard(tween, () => tween.Advance(clock))) tween.Stop();
        }
        all.RemoveAll(t => !t.IsRunning);
    }

    private static bool Guard(Tween tween, Action call)
    {
        try
        {
            call();
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error, $"tween of {tween.Owner}");
            return false;
        }
    }
}
