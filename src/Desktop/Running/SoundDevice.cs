using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;
using Morvek.Common;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Plays the game's audio. Without an audio device, the sound is still mixed and then discarded, so that code waiting for a sound to end
/// can continue.
/// </summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int Frequency = 48000;

    /// <summary>Name of SDL's dummy audio driver, which discards all sound. Used if there is no audio device.</summary>
    private const string DummyDriver = "dummy";

    /// <summary>
    /// Audio buffer size in sample frames, as a string for an SDL hint. SDL's default is half as large, which causes dropouts while a page
    /// is being created.
    /// </summary>
    private static ReadOnlySpan<byte> BufferFrames => "2048"u8;

    private readonly IApplication application;
    private readonly float[] samples = new float[8192];
    private readonly GCHandle handle;
    private SDL_AudioStream* stream;

    public SoundDevice(IApplication application)
    {
        this.application = application;
        handle = GCHandle.Alloc(this);
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, BufferFrames);
        stream = OpenDeviceOrDummy();
    }

    /// <summary>
    /// Tries again to open an audio device if none was found before. SDL doesn't report headphones that are plugged in later, so call this
    /// when the player returns to the window.
    /// </summary>
    public void Reopen()
    {
        if (SDL_GetCurrentAudioDriver() is not (null or DummyDriver)) return;
        if (stream is not null) SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = OpenDeviceOrDummy();
    }

    /// <summary>Opens the audio device, or SDL's dummy driver if there is none, and starts playback. Returns null if both fail.</summary>
    private SDL_AudioStream* OpenDeviceOrDummy()
    {
        // Without a sound card, ALSA would fill the console with errors, so leave it out. A driver that the user has set with
        // SDL_AUDIO_DRIVER takes precedence.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd"))
        {
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio,dummy"u8);
        }
        else SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);

        var found = OpenDevice();
        if (found is null)
        {
            GameLogger.LogWarning($"No sound device: {SDL_GetError()}", LogChannel.Service);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, DummyDriver).OrLog();
            found = OpenDevice();
        }

        if (found is not null) SDL_ResumeAudioStreamDevice(found).OrLog();
        return found;
    }

    private SDL_AudioStream* OpenDevice()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Frequency };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &OnSamplesNeeded, GCHandle.ToIntPtr(handle));
    }

    /// <summary>Called by SDL on the audio thread when the device needs more samples. No exception may escape into SDL.</summary>
    /// <param name="deviceHandle">GC handle of the <see cref="SoundDevice"/>.</param>
    /// <param name="stream">Stream that receives the samples.</param>
    /// <param name="neededBytes">Number of bytes that the device needs now.</param>
    /// <param name="totalBytes">Total number of bytes requested by the device. Not used.</param>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnSamplesNeeded(nint deviceHandle, SDL_AudioStream* stream, int neededBytes, int totalBytes)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(deviceHandle).Target!;

        try
        {
            for (int remainingSamples = neededBytes / sizeof(float); remainingSamples > 0;)
            {
                // Samples for the left and right channel come in pairs, so round up to an even number.
                var chunk = device.samples.AsSpan(0, Math.Min((remainingSamples + 1) & ~1, device.samples.Length));
                device.application.Mix(chunk);
                fixed (float* first = chunk) SDL_PutAudioStreamData(stream, (nint)first, chunk.Length * sizeof(float));
                remainingSamples -= chunk.Length;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, "sound");
        }
    }

    public void Dispose()
    {
        if (stream is not null) SDL_DestroyAudioStream(stream);
        handle.Free();
    }
}
