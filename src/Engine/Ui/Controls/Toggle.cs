namespace Kelthorn.Engine;

/// <summary>Control that is either on or off, alone or as part of a <see cref="ToggleGroup"/>.</summary>
public class Toggle : Selectable, IClickable, ISubmittable
{
    private bool isOn;
    private ToggleGroup? group;

    public event Action<bool>? ValueChanged;

    public bool IsOn
    {
        get => isOn;
        set => Set(value, notify: true);
    }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Remove(this);
            group = value;
            group?.Add(this);
        }
    }

    /// <summary>Changes the value without raising <see cref="ValueChanged"/>.</summary>
    public void SetQuietly(bool value) => Set(value, notify: false);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == 0) OnSubmit();
    }

    public virtual void OnSubmit()
    {
        if (IsInteractable) IsOn = !isOn;
    }

    protected internal override void OnDestroyed() => Group = null;

    private void Set(bool value, bool notify)
    {
        if (isOn == value || (!value && group is not null && !group.CanSwitchOff(this))) return;
        isOn = value;
        if (value) group?.SwitchOffOthers(this, notify);
        if (notify) ValueChanged?.Invoke(value);
    }
}
