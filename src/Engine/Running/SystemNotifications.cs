namespace Kelthorn.Engine;

/// <summary>
/// Desktop notifications, which the player sees even while using another program. This base class only records them, for tests and tools
/// without a window. The desktop game uses a derived class.
/// </summary>
public class SystemNotifications
{
    private readonly List<SystemNotification> notifications = [];
    private uint lastNumber;

    /// <summary>Raised when the player clicks on a notification, with the notification's number.</summary>
    public event Action<uint>? Clicked;

    /// <summary>Whether the system can show notifications and the player has allowed them.</summary>
    public virtual bool IsAvailable { get; set; }

    /// <summary>All notifications that haven't been removed, oldest first.</summary>
    public IReadOnlyList<SystemNotification> Shown => notifications;

    /// <summary>Shows a notification and returns its number, or 0 if it can't be shown.</summary>
    public uint Show(string title, string text)
    {
        uint number = IsAvailable ? OnShow(title, text) : 0;
        if (number != 0) notifications.Add(new(number, title, text));
        return number;
    }

    /// <summary>Removes a notification if it is still shown.</summary>
    public void Remove(uint number)
    {
        if (notifications.RemoveAll(notification => notification.Number == number) > 0) OnRemove(number);
    }

    /// <summary>Reports that the player has clicked on a notification.</summary>
    public void NotifyClicked(uint number) => Clicked?.Invoke(number);

    /// <summary>Shows a notification on the desktop and returns its number, or 0 if this fails.</summary>
    protected virtual uint OnShow(string title, string text) => ++lastNumber;

    protected virtual void OnRemove(uint number) { }
}

public readonly record struct SystemNotification(uint Number, string Title, string Text);
