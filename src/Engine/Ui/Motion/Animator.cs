namespace Kelthorn.Engine;

/// <summary>
/// Plays named clips of a panel, an icon or a popup when it is told a trigger. The end of every clip is reported, whatever happens to it: when
/// another one takes over, when the object is switched off in the middle (everything then stands as at the clip's end), and at once when there is no
/// clip for a trigger. Only destroying the animator ends it silently.
/// </summary>
public sealed class Animator : Component
{
    private readonly Dictionary<string, Rule> rules = [];
    private Rule? playing;
    private float time;

    /// <summary>The clip that plays, or the state that the last one has led to.</summary>
    public string State { get; private set; } = "";

    /// <summary>0 holds the clip where it is.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether it follows game time, which may stand still, instead of the time that really passes.</summary>
    public bool FollowsGameTime { get; set; }

    /// <summary>Tells the trigger whose clip has ended.</summary>
    public event Action<string>? Ended;

    /// <summary>Says what a trigger does.</summary>
    /// <param name="then">The state after the clip; the trigger's own name if null.</param>
    public Animator On(string trigger, Clip? clip = null, string? then = null)
    {
        rules[trigger] = new(trigger, clip, then ?? trigger);
        return this;
    }

    public void SetTrigger(string trigger) => Play(rules.GetValueOrDefault(trigger) ?? new(trigger, null, trigger));

    /// <summary>Jumps to the end of the clip that plays, if one does.</summary>
    public void Finish()
    {
        if (playing is not { } rule) return;
        playing = null;
        State = rule.Then;
        if (rule.Clip is { Loops: true }) return;            // has reported already
        rule.Clip?.Show(rule.Clip.Length);
        Ended?.Invoke(rule.Trigger);
    }

    protected internal override void OnFrame()
    {
        if (playing is not { Clip: { } clip }) return;
        time += (FollowsGameTime ? Stage.Clock.Delta : Stage.Clock.UnscaledDelta) * Speed;
        if (time < clip.Length) clip.Show(time);
        else if (!clip.Loops) Finish();
        else
        {
            clip.Show(clip.Length);
            clip.Begin();
            time = clip.Length > 0 ? time % clip.Length : 0;
        }
    }

    protected internal override void OnDisabled()
    {
        if (!IsLeaving) Finish();
    }

    private void Play(Rule rule)
    {
        var former = playing;
        (playing, time, State) = (rule, 0, rule.Trigger);
        rule.Clip?.Begin();                                 // what the former clip moved goes on from where it is
        if (former?.Clip is { Loops: false }) Ended?.Invoke(former.Trigger);
        if (playing != rule) return;                        // a listener has set something else
        if (rule.Clip is null || !IsRunning) Finish();
        else if (rule.Clip.Loops) Ended?.Invoke(rule.Trigger);
    }

    private sealed record Rule(string Trigger, Clip? Clip, string Then);
}
