namespace Kelthorn.Engine;

/// <summary>
/// Plays named clips that animate a panel, icon or popup. Each <see cref="SetTrigger"/> call raises <see cref="Ended"/> once, even if the
/// clip is replaced or doesn't exist. The exceptions are destroyed animators, and looping clips that never start. Deactivating the
/// object skips to the end of the clip.
/// </summary>
public sealed class Animator : Component
{
    private readonly Dictionary<string, Rule> rules = [];

    /// <summary>Rule whose clip is playing, or null if no clip is playing.</summary>
    private Rule? currentRule;

    private float time;

    /// <summary>Name of the trigger whose clip is playing. Once the clip has ended, the end state defined for this trigger.</summary>
    public string State { get; private set; } = "";

    /// <summary>Playback speed. 1 is normal, and 0 pauses the clip.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether clips follow game time, which can be paused, rather than real time.</summary>
    public bool FollowsGameTime { get; set; }

    /// <summary>
    /// Raised with the trigger's name when its clip ends or is replaced. For a looping clip, raised as soon as the clip starts, or not at
    /// all if the object is inactive.
    /// </summary>
    public event Action<string>? Ended;

    /// <summary>Defines which clip a trigger plays. Returns this animator, so that calls can be chained.</summary>
    /// <param name="trigger">Name to pass to <see cref="SetTrigger"/>.</param>
    /// <param name="clip">Clip to play, or null to only change the <see cref="State"/>.</param>
    /// <param name="endState">Value of <see cref="State"/> after the clip. Defaults to the name of the trigger.</param>
    public Animator On(string trigger, Clip? clip = null, string? endState = null)
    {
        rules[trigger] = new(trigger, clip, endState ?? trigger);
        return this;
    }

    /// <summary>
    /// Plays the clip defined for a trigger. If there is none, only changes the <see cref="State"/> and raises <see cref="Ended"/>.
    /// </summary>
    public void SetTrigger(string trigger) => Play(rules.GetValueOrDefault(trigger) ?? new(trigger, null, trigger));

    /// <summary>Skips to the end of the current clip, if one is playing.</summary>
    public void Finish()
    {
        if (currentRule is not { } rule) return;
        currentRule = null;
        State = rule.EndState;
        if (rule.Clip is { Loops: true }) return; // Ended was already raised when the clip began
        rule.Clip?.Show(rule.Clip.Length);
        Ended?.Invoke(rule.Trigger);
    }

    protected internal override void OnFrame()
    {
        if (currentRule is not { Clip: { } clip }) return;
        time += (FollowsGameTime ? Stage.Clock.Delta : Stage.Clock.UnscaledDelta) * Speed;
        if (time < clip.Length) clip.Show(time);
        else if (!clip.Loops) Finish();
        else
        {
            clip.Show(clip.Length);
            clip.Restart();
            time = clip.Length > 0 ? time % clip.Length : 0;
        }
    }

    protected internal override void OnDisabled()
    {
        if (!IsBeingDestroyed) Finish();
    }

    private void Play(Rule rule)
    {
        var former = currentRule;
        currentRule = rule;
        time = 0;
        State = rule.Trigger;
        rule.Clip?.Restart(); // starts where the previous clip left off
        if (former is { Clip: null or { Loops: false } }) Ended?.Invoke(former.Trigger);
        if (currentRule != rule) return; // a listener has set another trigger
        if (rule.Clip is null || !IsRunning) Finish();
        else if (rule.Clip.Loops) Ended?.Invoke(rule.Trigger);
    }

    private sealed record Rule(string Trigger, Clip? Clip, string EndState);
}
