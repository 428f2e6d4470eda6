using System.Runtime.CompilerServices;
using Morvek.Common;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Error checks for SDL calls. Use one of these methods for every call that can fail, so that no error goes unnoticed.</summary>
internal static unsafe class Sdl
{
    /// <summary>Throws an exception with SDL's error message if the call failed.</summary>
    public static void OrThrow(this SDLBool done, [CallerArgumentExpression(nameof(done))] string call = "")
    {
        if (!done) throw new InvalidOperationException($"{call}: {SDL_GetError()}");
    }

    /// <summary>Logs SDL's error message if the call failed. Returns whether it succeeded.</summary>
    public static bool OrLog(this SDLBool done, [CallerArgumentExpression(nameof(done))] string call = "")
    {
        if (!done) GameLogger.LogWarning($"{call}: {SDL_GetError()}", LogChannel.Service);
        return done;
    }

    /// <summary>Returns the pointer from an SDL call, or throws an exception with SDL's error message if it is null.</summary>
    public static T* OrThrow<T>(T* made, [CallerArgumentExpression(nameof(made))] string call = "") where T : unmanaged =>
        made is not null ? made : throw new InvalidOperationException($"{call}: {SDL_GetError()}");
}
