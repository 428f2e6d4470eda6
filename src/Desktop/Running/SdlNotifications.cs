using System.Runtime.InteropServices;
using Kelthorn.Engine;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Those of the desktop's own service, which not every desktop has. The library's binding doesn't know these calls yet.</summary>
internal sealed partial class SdlNotifications : SystemNotifications
{
    private const string Library = "SDL3";

    /// <summary>The service may come and go while the game runs, so it is asked each time.</summary>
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

    /// <summary>The player may have done so himself.</summary>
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
