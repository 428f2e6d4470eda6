namespace Kelthorn.Engine;

/// <summary>
/// Plays named clips of a panel, an icon or a popup when its parameters are set. The end of every clip is reported, whatever happens to it: when
/// another one takes over, when the object is switched off in the middle (everything then stands as at the clip's end), and at once when there is no
/// clip for a trigger. Only destroying the animator ends it silently.
/// </summary>
public sealed class Animator : Component
{
    private readonly List<Rule> rules = [];
    private readonly Dictionary<string, float> values = [];
    private Rule? playing;
    private float time;

    /// <summary>The clip that plays, or the state that the last one has led to.</summary>
    public string State { get; private set; } = "";

    public bool IsPlaying => playing is not null;

    /// <summary>0 holds the clip where it is.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether it follows game time, which may stand still, instead of the time that really passes.</summary>
    public bool FollowsGameTime { get; set; }

    /// <summary>Tells the trigger or parameter whose clip has ended.</summary>
    public event Action<string>? Ended;

    /// <summary>The names it knows, of triggers and of other parameters.</summary>
    public IEnumerable<string> Parameters => rules.Select(r => r.Parameter).Concat(values.Keys).Distinct();

    /// <summary>Says what a trigger does. Of several rules for one trigger the first counts whose condition holds.</summary>
    /// <param name="then">The state after the clip; the trigger's own name if null.</param>
    public Animator On(string trigger, Clip? clip = null, string? then = null, Func<Animator, bool>? when = null)
    {
        rules.Add(new(trigger, clip, then ?? trigger, when));
        return this;
    }

    /// <summary>Says what happens when a number is set to another value, and now it is this one.</summary>
    public Animator On(string parameter, float value, Clip? clip = null, string? then = null) => On(parameter, clip, then, a => a.GetFloat(parameter) == value);

    /// <summary>Says what happens when a switch is set to the other position, and now it is this one.</summary>
    public Animator On(string parameter, bool value, Clip? clip = null, string? then = null) => On(parameter, value ? 1 : 0, clip, then);

    public void SetTrigger(string trigger) => Play(Find(trigger) ?? new Rule(trigger, null, trigger, null));

    public void SetBool(string parameter, bool value) => SetFloat(parameter, value ? 1 : 0);

    public void SetInt(string parameter, int value) => SetFloat(parameter, value);

    public void SetFloat(string parameter, float value)
    {
        if (values.TryGetValue(parameter, out float former) && former == value) return;
        values[parameter] = value;
        if (Find(parameter) is { } rule) Play(rule);
    }

    public bool GetBool(string parameter) => GetFloat(parameter) != 0;

    public int GetInt(string parameter) => (int)GetFloat(parameter);

    public float GetFloat(string parameter) => values.GetValueOrDefault(parameter);

    /// <summary>Jumps to the end of the clip that plays, if one does.</summary>
    public void Finish()
    {
        if (playing is not { } rule) return;
        playing = null;
        State = rule.Then;
        if (rule.Clip is { Loops: true }) return;            // has reported already
        rule.Clip?.Show(rule.Clip.Length);
        Ended?.Invoke(rule.Parameter);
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

    private Rule? Find(string parameter) => rules.Find(r => r.Parameter == parameter && (r.When is null || r.When(this)));

    private void Play(Rule rule)
    {
        var former = playing;
        (playing, time, State) = (rule, 0, rule.Parameter);
        rule.Clip?.Begin();                                 // what the former clip moved goes on from where it is
        if (former?.Clip is { Loops: false }) Ended?.Invoke(former.Parameter);
        if (playing != rule) return;                        // a listener has set something else
        if (rule.Clip is null || !IsRunning) Finish();
        else if (rule.Clip.Loops) Ended?.Invoke(rule.Parameter);
    }

    private sealed class Rule(string parameter, Clip? clip, string then, Func<Animator, bool>? when)
    {
        public string Parameter => parameter;
        public Clip? Clip => clip;
        public string Then => then;
        public Func<Animator, bool>? When => when;
    }
}
