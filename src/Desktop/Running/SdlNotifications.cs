using System.Runtime.InteropServices;
using Kelthorn.Engine;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Shows desktop notifications through SDL. The SDL binding doesn't include the notification functions yet, so they are declared here.
/// </summary>
internal sealed partial class SdlNotifications : SystemNotifications
{
    private const string Library = "SDL3";

    /// <summary>
    /// Whether the desktop can show notifications. Checked on every call, because the desktop's notification service can start or stop
    /// while the game is running.
    /// </summary>
    public override bool IsAvailable { get => SDL_RequestNotificationPermission(); set => throw new NotSupportedException(); }

    protected override uint OnShow(string title, string text)
    {
        var properties = SDL_CreateProperties();
        SDL_SetStringProperty(properties, "SDL.notification.title", title).OrLog();
        SDL_SetStringProperty(properties, "SDL.notification.message", text).OrLog();
        uint number = SDL_ShowNotificationWithProperties((uint)properties);
        ((SDLBool)(number != 0)).OrLog(nameof(SDL_ShowNotificationWithProperties));
        SDL_DestroyProperties(properties);
        return number;
    }

    /// <summary>
    /// Removes a notification from the desktop. Errors are ignored, because the player may already have closed the notification.
    /// </summary>
    protected override void OnRemove(uint number) => SDL_RemoveNotification(number);

    [LibraryImport(Library)]
    [return: MarshalAs(UnmanagedType.U1)]
    private static partial bool SDL_RequestNotificationPermission();

    [LibraryImport(Library)]
    private static partial uint SDL_ShowNotificationWithProperties(uint properties);

    [LibraryImport(Library)]
    [return: MarshalAs(UnmanagedType.U1)]
    private static partial bool SDL_RemoveNotification(uint number);
}
