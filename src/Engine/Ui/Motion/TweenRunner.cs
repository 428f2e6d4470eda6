namespace Kelthorn.Engine;

/// <summary>Updates all tweens on a <see cref="Stage"/> every frame.</summary>
internal sealed class TweenRunner(Clock clock)
{
    private readonly List<Tween> tweens = [];

    /// <summary>Starts a tween. Replaces the running tween with the same <see cref="Tween.Key"/>, if there is one.</summary>
    public Tween Start(Tween tween)
    {
        var former = tween.Key is null ? null : tweens.Find(t => t.IsRunning && Equals(t.Key, tween.Key));
        tweens.Add(tween);
        if (former is not null) Guard(former, former.EndReplaced);
        return tween;
    }

    /// <summary>Advances all tweens by one frame.</summary>
    public void Run()
    {
        // Tweens that are started during this loop take their first step in the next frame.
        int count = tweens.Count;
        for (int i = 0; i < count; i++)
        {
            var tween = tweens[i];
            if (!Guard(tween, () => tween.Advance(clock))) tween.Stop();
        }

        tweens.RemoveAll(t => !t.IsRunning);
    }

    /// <summary>Calls a method of a tween and logs any exception. Returns whether the call succeeded.</summary>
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
