using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Kelthorn.Tools.Online;

/// <summary>Server process started by this tool. Disposing of this object kills the process.</summary>
internal sealed class ServerProcess : IDisposable
{
    /// <summary>
    /// Path of the server assembly in its own build folder. Unlike the copy in this tool's folder, it is compiled ahead of time in a
    /// Release build.
    /// </summary>
    private static readonly string program = Path.Combine(
        AppContext.BaseDirectory.Replace(Path.Combine("tools", "Online"), Path.Combine("src", "ServerApp")),
        "Kelthorn.ServerApp.dll");

    private readonly Process process;
    private long loggedCharacters;

    private ServerProcess(Process process)
    {
        this.process = process;
        AppDomain.CurrentDomain.ProcessExit += OnExit;
    }

    /// <summary>Total CPU time used by the process so far, across all cores.</summary>
    public TimeSpan ProcessorTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>Physical memory used by the process, in bytes.</summary>
    public long MemoryBytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    /// <summary>Number of characters that the process has written to its standard output and error streams.</summary>
    public long LoggedCharacters => Volatile.Read(ref loggedCharacters);

    public bool IsAlive => !process.HasExited;

    /// <summary>Starts a server for online duels.</summary>
    /// <param name="port">Port for the server to listen on.</param>
    /// <param name="extraArguments">Additional command-line arguments for the server.</param>
    public static Task<ServerProcess> StartServer(int port, params string[] extraArguments) =>
        Start(port, "dotnet", [program, "--local", "--port", $"{port}", .. extraArguments]);

    /// <summary>Starts a server for online duels that is limited to one CPU core.</summary>
    public static Task<ServerProcess> StartServerOnOneCore(int port) =>
        Start(port, "taskset", ["--cpu-list", "0", "dotnet", program, "--local", "--port", $"{port}", "--per-address", "1000000"]);

    /// <summary>Starts a server for online duels with a limit on open files. Connections count as open files.</summary>
    /// <param name="maxFiles">Maximum number of open files. Many systems have a low limit by default.</param>
    /// <param name="port">Port for the server to listen on.</param>
    public static Task<ServerProcess> StartServerWithFileLimit(int maxFiles, int port) =>
        Start(port, "prlimit", [$"--nofile={maxFiles}", "dotnet", program, "--local", "--port", $"{port}"]);

    /// <summary>Starts a Redis server that stores its data in the given folder.</summary>
    public static Task<ServerProcess> StartRedis(int port, string folder) =>
        Start(port, "redis-server", ["--port", $"{port}", "--bind", "127.0.0.1", "--dir", folder, "--appendonly", "yes", "--loglevel", "warning"]);

    /// <summary>
    /// Returns a free port outside the range that the system uses for outgoing connections. Other programs are therefore unlikely to take
    /// it while a server restarts.
    /// </summary>
    public static int FindFreePort()
    {
        while (true)
        {
            using var listener = new TcpListener(IPAddress.Loopback, RandomNumberGenerator.GetInt32(15_000, 32_000));
            try
            {
                listener.Start();
                return ((IPEndPoint)listener.LocalEndpoint).Port;
            }
            catch (SocketException) { }
        }
    }

    /// <summary>Waits for the process to exit by itself. Returns false if it is still running after the timeout.</summary>
    public async Task<bool> ExitsWithin(TimeSpan timeout)
    {
        var end = process.WaitForExitAsync();
        return await Task.WhenAny(end, Task.Delay(timeout)) == end;
    }

    /// <summary>Kills the process without warning, as if it had crashed.</summary>
    public void Dispose()
    {
        AppDomain.CurrentDomain.ProcessExit -= OnExit;
        if (!process.HasExited)
        {
            process.Kill();
            process.WaitForExit();
        }
        process.Dispose();
    }

    private void OnExit(object? sender, EventArgs e) => process.Kill();

    /// <summary>Starts a server process and waits until it accepts connections on its port.</summary>
    private static async Task<ServerProcess> Start(int port, string program, string[] arguments)
    {
        var startInfo = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        var server = new ServerProcess(Process.Start(startInfo)!);
        server.process.OutputDataReceived += (_, line) => Interlocked.Add(ref server.loggedCharacters, line.Data?.Length + 1 ?? 0);
        server.process.ErrorDataReceived += (_, line) => Interlocked.Add(ref server.loggedCharacters, line.Data?.Length + 1 ?? 0);
        server.process.BeginOutputReadLine();
        server.process.BeginErrorReadLine();

        while (!await IsListening(port))
        {
            if (server.process.HasExited)
                throw new InvalidOperationException($"{program} has exited with code {server.process.ExitCode}.");
            await Task.Delay(50);
        }
        return server;
    }

    private static async Task<bool> IsListening(int port)
    {
        using var client = new TcpClient();
        try
        {
            await client.ConnectAsync(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException) { return false; }
    }
}
