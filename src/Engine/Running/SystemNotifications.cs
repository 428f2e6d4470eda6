namespace Kelthorn.Engine;

/// <summary>
/// Desktop notifications, which the player can see while using other programs. This base class only records them, for tests and tools
/// without a window. The desktop program uses a derived class.
/// </summary>
public class SystemNotifications
{
    private readonly List<SystemNotification> notifications = [];
    private uint lastNumber;

    /// <summary>Raised with the notification's ID when the player clicks a notification.</summary>
    public event Action<uint>? Clicked;

    /// <summary>Whether the system can show notifications and the player has allowed them.</summary>
    public virtual bool IsAvailable { get; set; }

    /// <summary>Notifications that have been shown but not removed, oldest first.</summary>
    public IReadOnlyList<SystemNotification> Shown => notifications;

    /// <summary>Shows a notification and returns its ID, or 0 if it can't be shown.</summary>
    public uint Show(string title, string text)
    {
        uint number = IsAvailable ? OnShow(title, text) : 0;
        if (number != 0) notifications.Add(new(number, title, text));
        return number;
    }

    /// <summary>Removes the notification with the given ID, if it is still shown.</summary>
    public void Remove(uint number)
    {
        if (notifications.RemoveAll(notification => notification.Number == number) > 0) OnRemove(number);
    }

    /// <summary>Raises <see cref="Clicked"/> for the notification with the given ID.</summary>
    public void NotifyClicked(uint number) => Clicked?.Invoke(number);

    /// <summary>Called to show a notification. Returns its ID, or 0 if it couldn't be shown.</summary>
    protected virtual uint OnShow(string title, string text) => ++lastNumber;

    protected virtual void OnRemove(uint number) { }
}

public readonly record struct SystemNotification(uint Number, string Title, string Text);
