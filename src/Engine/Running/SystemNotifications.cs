namespace Kelthorn.Engine;

/// <summary>
/// Short messages that the system shows beside other programs' windows. The program supplies the real ones. These serve where there is no window: they are
/// remembered.
/// </summary>
public class SystemNotifications
{
    private readonly List<SystemNotification> shown = [];
    private uint last;

    /// <summary>The player has clicked the notice of this number.</summary>
    public event Action<uint>? Clicked;

    /// <summary>Whether the system has somebody who shows them, and the player allows it.</summary>
    public virtual bool IsAvailable { get; set; }

    /// <summary>Those that are there, the oldest first.</summary>
    public IReadOnlyList<SystemNotification> Shown => shown;

    /// <returns>Its number; 0 if it can't be shown.</returns>
    public uint Show(string title, string text)
    {
        uint number = IsAvailable ? OnShow(title, text) : 0;
        if (number != 0) shown.Add(new(number, title, text));
        return number;
    }

    /// <summary>Takes it away, if it is still there.</summary>
    public void Remove(uint number)
    {
        if (shown.RemoveAll(notice => notice.Number == number) > 0) OnRemove(number);
    }

    public void Click(uint number) => Clicked?.Invoke(number);

    protected virtual uint OnShow(string title, string text) => ++last;

    protected virtual void OnRemove(uint number) { }
}

public readonly record struct SystemNotification(uint Number, string Title, string Text);
