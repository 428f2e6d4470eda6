using System.Runtime.CompilerServices;
using Morvek.Common;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Error checks for SDL calls. Use one of these methods for every call that can fail, so that no error goes unnoticed.</summary>
internal static unsafe class Sdl
{
    /// <summary>Throws an exception with SDL's error message if the call failed.</summary>
    public static void OrThrow(this SDLBool succeeded, [CallerArgumentExpression(nameof(succeeded))] string call = "")
    {
        if (!succeeded) throw new InvalidOperationException($"{call}: {SDL_GetError()}");
    }

    /// <summary>Logs SDL's error message if the call failed. Returns whether it succeeded.</summary>
    public static bool OrLog(this SDLBool succeeded, [CallerArgumentExpression(nameof(succeeded))] string call = "")
    {
        if (!succeeded) GameLogger.LogWarning($"{call}: {SDL_GetError()}", LogChannel.Service);
        return succeeded;
    }

    /// <summary>Returns the pointer from an SDL call, or throws an exception with SDL's error message if it is null.</summary>
    public static T* OrThrow<T>(T* pointer, [CallerArgumentExpression(nameof(pointer))] string call = "") where T : unmanaged =>
        pointer is not null ? pointer : throw new InvalidOperationException($"{call}: {SDL_GetError()}");
}
