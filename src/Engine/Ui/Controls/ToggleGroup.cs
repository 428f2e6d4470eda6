namespace Kelthorn.Engine;

/// <summary>Group of toggles in which only one can be on at a time.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>Whether the player can switch off the active toggle, leaving none on.</summary>
    public bool AllowsAllOff { get; set; }

    /// <summary>The toggle that is on, or null if there is none.</summary>
    public Toggle? Active => toggles.Find(t => t.IsOn);

    internal void Add(Toggle toggle)
    {
        toggles.Add(toggle);
        if (toggle.IsOn) SwitchOffOthers(toggle, notify: true);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool CanSwitchOff(Toggle toggle) => AllowsAllOff || toggles.Exists(t => t != toggle && t.IsOn);

    internal void SwitchOffOthers(Toggle toggle, bool notify)
    {
        foreach (var other in toggles.ToArray())
        {
            if (other == toggle || !other.IsOn) continue;
            if (notify) other.IsOn = false;
            else other.SetQuietly(false);
        }
    }
}
